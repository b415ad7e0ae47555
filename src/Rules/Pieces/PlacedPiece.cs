using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>A kind of piece and its position, as they are saved.</summary>
public readonly record struct PlacedPiece(string? Piece, Vector2 Place);
