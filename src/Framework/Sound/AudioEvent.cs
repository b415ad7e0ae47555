namespace Pawnhollow.Framework;

/// <summary>A sound that can be played at any time, and what becomes of the music meanwhile.</summary>
/// <param name="Clip">The sound by its name in the catalogue; without one there is only silence.</param>
public sealed record AudioEvent(string? Clip = null)
{
    /// <summary>Switched off, it plays nothing, and the music does not mind.</summary>
    public bool Enabled { get; init; } = true;

    /// <summary>From 0 to 1.</summary>
    public float Volume { get; init; } = 1;

    /// <summary>Whether music and the sounds of the place grow softer as long as it lasts.</summary>
    public bool AttenuateContext { get; init; }

    /// <summary>How much is left of them, from 0 to 1.</summary>
    public float AttenuateContextFactor { get; init; } = 1;

    /// <summary>Seconds that they take to grow softer, and later to come back.</summary>
    public double AttenuateContextDuration { get; init; } = 1;
}
