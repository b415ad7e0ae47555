namespace Pawnhollow.Rules;

/// <summary>A board for the movement rules: the real <see cref="Board"/>, or a copy on which moves are tried out.</summary>
public interface IBoard
{
    /// <summary>Whether a piece may stand on the cell, on this board or on a sub-board.</summary>
    bool CanStandOn(Cell cell);

    /// <summary>Whether the cell belongs to a separate sub-board, such as a battle that has not been won yet.</summary>
    bool IsOnSeparateBoard(Cell cell) => false;

    /// <summary>Whether the piece is on this board or on a sub-board.</summary>
    bool Contains(IBoardPiece piece);

    /// <summary>Adds all active pieces on the cell, including those on sub-boards, to <paramref name="occupants"/>.</summary>
    void AddOccupants(Cell cell, ref CellOccupants occupants);
}
