using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>What lies on one square of a <see cref="TileMap"/>.</summary>
public sealed record Tile(Picture Picture)
{
    /// <summary>Pictures that take turns, the first one included. A map with such squares is painted anew in each frame.</summary>
    public IReadOnlyList<Picture> Frames { get; init; } = [];

    /// <summary>How many of them are seen in a second.</summary>
    public float Speed { get; init; } = 1;

    public SKColor Tint { get; init; } = SKColors.White;

    /// <summary>Around the middle of the square, in degrees, against the clock.</summary>
    public float Turn { get; init; }

    /// <summary>Mirrored from left to right.</summary>
    public bool MirroredX { get; init; }

    /// <summary>Mirrored from top to bottom.</summary>
    public bool MirroredY { get; init; }

    internal Picture At(double time) => Frames.Count == 0 ? Picture : Frames[(int)(time * Speed) % Frames.Count];
}
