using System.Numerics;

namespace Pawnhollow;

/// <summary>Describes a marker on a board.</summary>
/// <param name="Tile">The tile to show.</param>
/// <param name="Position">Position in the world.</param>
/// <param name="Rotation">Rotation in degrees, counterclockwise.</param>
/// <param name="Length">Horizontal scale of the picture, for links.</param>
/// <param name="Blink">Whether the marker pulses.</param>
public sealed record BoardHighlightInfo(BoardObjectTile Tile, Vector2 Position, float Rotation, float Length, bool Blink);
