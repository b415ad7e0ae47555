namespace Pawnhollow.Rules;

/// <summary>A move that is only considered, on a <see cref="BoardSimulator"/>.</summary>
/// <param name="Prey">The piece that it would capture. Null if there is none, and for moves that are chosen at random.</param>
public sealed record BoardMoveSimulator(BoardPieceSimulator Piece, Cell From, Cell To, BoardPieceSimulator? Prey = null);
