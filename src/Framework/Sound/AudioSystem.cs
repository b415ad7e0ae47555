namespace Pawnhollow.Framework;

/// <summary>Plays the sounds of a scene.</summary>
public class AudioSystem
{
    /// <summary>The music and the sounds of the place that play now. The music is on an object named "Music".</summary>
    public virtual IReadOnlyList<AudioPlayer> AudioPlayers => [];

    /// <summary>Plays a sound once, as loud as if the child stood beside it.</summary>
    public virtual void PlayAtCamera(AudioEvent sound)
    {
    }
}
