namespace Pawnhollow.Rules;

/// <summary>A board as it would be without the piece on one cell.</summary>
internal sealed class BoardWithout(IBoard board, Cell vacated) : IBoard
{
    public bool CanStandOn(Cell cell) => board.CanStandOn(cell);

    public bool IsApart(Cell cell) => board.IsApart(cell);

    public bool Holds(IBoardPiece piece) => board.Holds(piece);

    public void Look(Cell cell, ref CellOccupants occupants)
    {
        if (cell != vacated) board.Look(cell, ref occupants);
    }
}
