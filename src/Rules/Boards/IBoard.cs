namespace Pawnhollow.Rules;

/// <summary>A board as the movement rules see it: the real one, or a copy on which moves are tried out.</summary>
public interface IBoard
{
    /// <summary>Whether a piece may stand there, on this board or on one inside it.</summary>
    bool CanStandOn(Cell cell);

    /// <summary>
    /// Whether the cell belongs to a board inside this one on which one plays by itself, such as a battle that has yet to be won.
    /// </summary>
    bool IsOnSeparateBoard(Cell cell) => false;

    /// <summary>Whether the piece takes part here, on this board or on one inside it.</summary>
    bool Contains(IBoardPiece piece);

    /// <summary>Notes everybody who stands on the cell, on this board or on one inside it.</summary>
    void AddOccupants(Cell cell, ref CellOccupants occupants);
}
