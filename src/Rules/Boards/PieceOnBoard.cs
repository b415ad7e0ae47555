namespace Pawnhollow.Rules;

/// <summary>A piece and the board that holds it, or held it until now.</summary>
public readonly record struct PieceOnBoard(Board Board, BoardPiece Piece);
