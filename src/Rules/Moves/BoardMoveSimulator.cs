namespace Pawnhollow.Rules;

/// <summary>A move that is only considered, on a <see cref="BoardSimulator"/>.</summary>
public sealed record BoardMoveSimulator(BoardPieceSimulator Piece, Cell From, Cell To);
