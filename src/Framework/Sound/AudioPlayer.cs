namespace Pawnhollow.Framework;

/// <summary>Goes on playing, such as music or the sea.</summary>
public class AudioPlayer : Component
{
    /// <summary>From 0 to 1; it can change while it plays.</summary>
    public virtual float Volume { get; set; } = 1;

    /// <summary>Plays one sound over and over.</summary>
    public virtual void Loop(AudioEvent sound)
    {
    }

    public virtual void Stop()
    {
    }

    /// <summary>Grows louder or softer.</summary>
    public async Task Fade(float volume, double seconds)
    {
        var from = Volume;
        await Tween(seconds, t => Volume = from + (volume - from) * t);
    }
}
