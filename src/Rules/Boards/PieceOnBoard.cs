namespace Pawnhollow.Rules;

/// <summary>A piece and the board that contains it, or contained it until it was removed.</summary>
public readonly record struct PieceOnBoard(Board Board, BoardPiece Piece);
