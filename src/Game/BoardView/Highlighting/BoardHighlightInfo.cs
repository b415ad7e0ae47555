using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>One marker on a board.</summary>
/// <param name="Tile">What to show.</param>
/// <param name="Position">Where in the world.</param>
/// <param name="Scale">How much longer and wider than it is drawn.</param>
/// <param name="Color">Multiplied with its own colours.</param>
/// <param name="Rotation">In degrees, against the clock.</param>
/// <param name="Blink">Whether it pulses.</param>
public sealed record BoardHighlightInfo(
    BoardObjectTile Tile, Vector2 Position, Vector2 Scale, SKColor Color, float Rotation = 0, bool Blink = false);
