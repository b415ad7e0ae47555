namespace Pawnhollow.Framework;

/// <summary>A sound to play, and how much it lowers music and ambience meanwhile.</summary>
/// <param name="Clip">Name of the sound in the content catalogue; null for silence.</param>
public sealed record AudioEvent(string? Clip = null)
{
    /// <summary>If false, the sound is not played and does not lower the music.</summary>
    public bool Enabled { get; init; } = true;

    /// <summary>From 0 to 1.</summary>
    public float Volume { get; init; } = 1;

    /// <summary>Whether music and ambience are lowered while the sound plays (ducking).</summary>
    public bool AttenuateContext { get; init; }

    /// <summary>Share of their volume that music and ambience keep while the sound plays, from 0 to 1.</summary>
    public float AttenuateContextFactor { get; init; } = 1;

    /// <summary>Seconds in which music and ambience are lowered, and later raised again.</summary>
    public double AttenuateContextDuration { get; init; } = 1;
}
