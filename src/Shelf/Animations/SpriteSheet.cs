namespace Pawnhollow.Shelf;

/// <summary>Pictures that are shown one after the other.</summary>
public sealed record SpriteSheet(params ImageData[] Images)
{
    /// <summary>Over and over, until something else is asked for.</summary>
    public bool Looping { get; init; } = true;
}
