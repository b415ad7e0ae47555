namespace Pawnhollow.Shelf;

/// <summary>Snapshot of the pieces on a board.</summary>
public sealed record BoardData(IReadOnlyList<BoardPiece> Pieces);
