namespace Pawnhollow.Shelf;

/// <summary>A sequence of pictures with their durations.</summary>
public sealed record SpriteSheet(params ImageData[] Images)
{
    /// <summary>Whether the sequence repeats until another one is played.</summary>
    public bool Looping { get; init; } = true;
}
