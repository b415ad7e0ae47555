using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>A touch of the player on a board, at a point in world coordinates.</summary>
public readonly record struct BoardTouch(Board Board, Vector2 Point);
