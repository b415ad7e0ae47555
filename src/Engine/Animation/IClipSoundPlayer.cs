namespace Pawnhollow.Engine;

/// <summary>Plays the sounds of clips. Where it is not bound, clips are silent.</summary>
public interface IClipSoundPlayer
{
    /// <param name="sound">Its name may stand for several that take turns, or for the ground under the feet ("step").</param>
    /// <param name="source">The object that is animated.</param>
    void Play(ClipSoundEvent sound, GameObject source);
}
