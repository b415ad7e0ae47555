namespace Pawnhollow.Rules;

/// <summary>A view of a board that ignores all pieces on one cell.</summary>
internal sealed class BoardWithoutPiece(IBoard board, Cell vacated) : IBoard
{
    public bool CanStandOn(Cell cell) => board.CanStandOn(cell);

    public bool IsOnSeparateBoard(Cell cell) => board.IsOnSeparateBoard(cell);

    public bool Contains(IBoardPiece piece) => board.Contains(piece);

    public void AddOccupants(Cell cell, ref CellOccupants occupants)
    {
        if (cell != vacated) board.AddOccupants(cell, ref occupants);
    }
}
