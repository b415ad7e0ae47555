namespace Pawnhollow.Framework;

/// <summary>A sound that can be played at any time.</summary>
public sealed record AudioEvent(string Clip)
{
    public float Volume { get; init; } = 1;
}
