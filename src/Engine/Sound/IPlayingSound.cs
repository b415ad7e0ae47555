namespace Pawnhollow.Engine;

/// <summary>A sound that is being played.</summary>
public interface IPlayingSound
{
    Sound Sound { get; }

    /// <summary>From 0 to 1, heard at once.</summary>
    float Volume { get; set; }

    /// <summary>From -1, only on the left, to 1, only on the right.</summary>
    float Balance { get; }

    bool IsLoop { get; }

    /// <summary>It came to its end, or was stopped.</summary>
    bool HasEnded { get; }

    /// <summary>Ends it. What can still be heard fades, so that there is no click.</summary>
    /// <param name="fade">How many seconds that takes.</param>
    void Stop(double fade = Sound.ShortFade);
}
