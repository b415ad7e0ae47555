namespace Pawnhollow.Framework;

/// <summary>Plays the sounds of a scene.</summary>
public class AudioSystem
{
    /// <summary>Plays a sound once, as loud as if the child stood beside it.</summary>
    public virtual void PlayAtCamera(AudioEvent sound)
    {
    }
}
