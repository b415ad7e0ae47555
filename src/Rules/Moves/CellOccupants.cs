namespace Pawnhollow.Rules;

/// <summary>Who stands on a cell, as far as it matters to a piece that wants to go there.</summary>
/// <param name="chessType">The kind of piece that blocks and is taken; others only do so when they can be eaten.</param>
public struct CellOccupants(IBoardPiece mover, BoardPieceType? chessType)
{
    private bool blocked;

    public bool HasTeammate { get; private set; }

    public bool HasEnemy { get; private set; }

    /// <summary>A piece that plays on another board than the mover.</summary>
    public bool HasPieceOfOtherBoard { get; private set; }

    /// <summary>Whether nothing bars the cell, such as a wall. Pieces of either side may stand there.</summary>
    public readonly bool IsPassable => !blocked;

    public readonly bool IsFree => !blocked && !HasTeammate && !HasEnemy;

    public void Add(IBoardPiece piece, bool foreign)
    {
        HasPieceOfOtherBoard |= foreign;
        if (piece.Type != chessType && !piece.Eatable) blocked |= !piece.Walkable;
        else if (piece.Team == mover.Team) HasTeammate = true;
        else HasEnemy = true;
    }
}
