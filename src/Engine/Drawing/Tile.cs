using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>What lies on one square of a <see cref="TileMap"/>.</summary>
public sealed record Tile(Picture Picture)
{
    public SKColor Tint { get; init; } = SKColors.White;

    /// <summary>Around the middle of the square, in degrees, against the clock.</summary>
    public float Turn { get; init; }

    /// <summary>Mirrored from left to right.</summary>
    public bool MirroredX { get; init; }

    /// <summary>Mirrored from top to bottom.</summary>
    public bool MirroredY { get; init; }
}
