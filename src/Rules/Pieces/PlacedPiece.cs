using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>Which piece stood where, as it is saved.</summary>
public readonly record struct PlacedPiece(string? Piece, Vector2 Place);
