namespace Pawnhollow.Rules;

/// <summary>
/// A move that ends on a cell, real or only considered. Some threats depend on the piece or on the cell from which it comes.
/// </summary>
/// <param name="PieceName">One letter, such as "k".</param>
public readonly record struct PieceArrival(string PieceName, Cell From, Cell To)
{
    /// <summary>The cell on which the piece stands now. Differs from <see cref="From"/> if the move is a later step of a path.</summary>
    public Cell Current { get; init; } = From;
}
