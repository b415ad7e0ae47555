using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>The picture on one cell of a <see cref="TileMap"/>.</summary>
public sealed record Tile(Picture Picture)
{
    public SKColor Tint { get; init; } = SKColors.White;

    /// <summary>Rotation around the centre of the cell, in degrees, counterclockwise.</summary>
    public float Turn { get; init; }

    /// <summary>Flips the picture horizontally.</summary>
    public bool MirroredX { get; init; }

    /// <summary>Flips the picture vertically.</summary>
    public bool MirroredY { get; init; }
}
