namespace Pawnhollow.Rules;

/// <summary>Finds the pieces that react to a move of the player's piece, and the moves that are known to be dangerous.</summary>
public static class PieceAwareness
{
    /// <summary>
    /// Returns the pieces in view and all other members of their groups: a group acts together as soon as one member is in view.
    /// </summary>
    public static List<BoardPiece> GetVisiblePieces(Board board, BoardPiece playerPiece)
    {
        var pieces = board.GetPieces().FindAll(piece => piece != playerPiece && piece.Interactable);
        var groups = pieces.SelectMany(piece => piece.Fellows).ToHashSet();
        if (groups.Count > 0) pieces.AddRange(board.GetFellows(pieces, groups).Where(piece => piece != playerPiece));
        return pieces;
    }

    /// <summary>
    /// Returns the pieces that act now, because they sense the player's piece or have no sensor. The highest update order comes first.
    /// </summary>
    public static BoardPiece[] GetAlerted(Board board, BoardPiece playerPiece) =>
    [
        .. GetVisiblePieces(board, playerPiece).Where(piece => piece.Sensor?.IsInSensors(playerPiece.Cell) != false)
            .OrderByDescending(piece => piece.Type?.UpdateOrder ?? -1),
    ];

    /// <summary>Returns those of the moves that lead the player's piece into a danger that the player has met before.</summary>
    public static HashSet<Cell> FindKnownDangers(Board board, BoardPiece playerPiece, IEnumerable<Cell> moves)
    {
        var known = board.GetPieces().FindAll(piece => piece.IsKnownToPlayer);
        return [.. moves.Where(cell =>
            known.Exists(piece => piece.Threatens(new PieceArrival(playerPiece.PieceName, playerPiece.Cell, cell), board)))];
    }
}
