namespace Pawnhollow.Engine;

/// <summary>Plays what is heard in clips. Where nobody does, they are silent.</summary>
public interface IClipSounds
{
    /// <param name="sound">Its name may stand for several that take turns, or for the ground under the feet ("step").</param>
    /// <param name="source">The object that is animated.</param>
    void Play(ClipSound sound, Thing source);
}
