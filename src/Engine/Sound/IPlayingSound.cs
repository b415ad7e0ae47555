namespace Pawnhollow.Engine;

/// <summary>Controls a sound that is being played.</summary>
public interface IPlayingSound
{
    Sound Sound { get; }

    /// <summary>0 to 1. A change applies immediately.</summary>
    float Volume { get; set; }

    /// <summary>-1 (left only) to 1 (right only).</summary>
    float Balance { get; }

    bool IsLoop { get; }

    /// <summary>True after the end of the sound or after <see cref="Stop"/>.</summary>
    bool HasEnded { get; }

    /// <summary>Fades the sound out, because an abrupt end would click.</summary>
    /// <param name="fade">Fade time in seconds.</param>
    void Stop(double fade = Sound.ShortFade);
}
