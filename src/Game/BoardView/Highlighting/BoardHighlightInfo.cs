using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>Describes a marker on a board.</summary>
/// <param name="Tile">The tile to show.</param>
/// <param name="Position">Position in the world.</param>
/// <param name="Scale">Scale of the picture.</param>
/// <param name="Color">Tint, multiplied with the colours of the picture.</param>
/// <param name="Rotation">Rotation in degrees, counterclockwise.</param>
/// <param name="Blink">Whether the marker pulses.</param>
public sealed record BoardHighlightInfo(
    BoardObjectTile Tile, Vector2 Position, Vector2 Scale, SKColor Color, float Rotation = 0, bool Blink = false);
