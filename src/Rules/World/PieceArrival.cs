namespace Pawnhollow.Rules;

/// <summary>
/// A move that ends on a cell, real or only considered. Some threats depend on the piece or on the cell from which it comes.
/// </summary>
/// <param name="PieceName">One letter, such as "k".</param>
public readonly record struct PieceArrival(string PieceName, Cell From, Cell To);
