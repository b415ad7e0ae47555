namespace Pawnhollow.Shelf;

/// <summary>Who stood on a board at some moment.</summary>
public sealed record BoardData(IReadOnlyList<BoardPiece> Pieces);
