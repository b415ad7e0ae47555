namespace Pawnhollow.Rules;

/// <summary>Finds those who react to a move of the child's piece on a board.</summary>
public static class PieceAwareness
{
    /// <summary>Everybody who is in view, with all their fellows: a group acts together as soon as one of it is seen.</summary>
    public static List<BoardPiece> GetVisiblePieces(Board board, BoardPiece leader)
    {
        var pieces = board.GetPieces().FindAll(piece => piece != leader && piece.Interactable);
        var groups = pieces.SelectMany(piece => piece.Fellows).ToHashSet();
        if (groups.Count > 0) pieces.AddRange(board.GetFellows(pieces, false, groups).Where(piece => piece != leader));
        return pieces;
    }

    /// <summary>Those who act now since they notice the child's piece, or always, in their order.</summary>
    /// <param name="board">On which it plays.</param>
    /// <param name="leader">The child's piece.</param>
    /// <param name="interactive">The things that react as it sets off, or the others, who take their turn when it has arrived.</param>
    public static BoardPiece[] GetAlerted(Board board, BoardPiece leader, bool interactive) =>
    [
        .. GetVisiblePieces(board, leader)
            .Where(piece => piece.Type == BoardPieceType.Interactive == interactive && piece.Sensor?.IsInSensors(leader.Cell) != false)
            .OrderByDescending(piece => piece.Type?.UpdateOrder ?? -1),
    ];

    /// <summary>Those of its moves by which the child's piece would run into a danger that the child has met before.</summary>
    public static HashSet<Cell> FindKnownDangers(Board board, BoardPiece leader, IEnumerable<Cell> moves)
    {
        var known = board.GetPieces().FindAll(piece => piece.IsKnownToPlayer);
        return [.. moves.Where(cell => known.Exists(piece => piece.Threatens(new PieceArrival(leader.PieceName, leader.Cell, cell), board)))];
    }
}
