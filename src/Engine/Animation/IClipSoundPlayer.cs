namespace Pawnhollow.Engine;

/// <summary>Plays the sounds of clips. If no implementation is bound, clips are silent.</summary>
public interface IClipSoundPlayer
{
    /// <param name="sound">The sound. Its name can mean several variants that alternate, or depend on the ground ("step").</param>
    /// <param name="source">The animated object.</param>
    void Play(ClipSoundEvent sound, GameObject source);
}
