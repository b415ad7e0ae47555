namespace Pawnhollow.Rules;

/// <summary>Summary of the pieces on a cell, for a piece that wants to go there.</summary>
/// <param name="chessType">
/// Pieces of this type count as teammates or enemies, as do all that can be captured. Any other piece is an
/// obstacle, unless it is walkable.
/// </param>
public struct CellOccupants(IBoardPiece mover, BoardPieceType? chessType)
{
    private bool blocked;

    public bool HasTeammate { get; private set; }

    public bool HasEnemy { get; private set; }

    /// <summary>Whether a piece there plays on another board than the moving one.</summary>
    public bool HasPieceOfOtherBoard { get; private set; }

    /// <summary>Whether the cell has no obstacle such as a wall. Pieces of either team may stand there.</summary>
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
