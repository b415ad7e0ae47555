using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>The child has touched a board at a point of the world.</summary>
public readonly record struct BoardTouch(Board Board, Vector2 Point);
