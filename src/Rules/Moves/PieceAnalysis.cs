namespace Pawnhollow.Rules;

/// <summary>Looks one move ahead on a copy of a board: attacks, safe moves, check and checkmate. It can run on any thread.</summary>
public static class PieceAnalysis
{
    /// <summary>Returns the moves, captures and attackers of a piece, and for a king whether it is in check.</summary>
    /// <param name="king">The king of the piece on the same copy. If set, moves that would expose it are left out.</param>
    public static ChessPieceBattleState ComputePieceState(BoardPieceSimulator piece, BoardSimulator board, BoardPieceSimulator? king = null)
    {
        var state = Analyse(piece, piece.ComputeMoves(board).Distinct(), board, king);
        if (piece.PieceName != "k" || state.Hunters.Count == 0) return state;
        foreach (var (saver, moves) in GetSavers(piece, board)) state.Savers.Add(saver, moves);
        state.State = state.Savers.Count > 0 || state.SafeMoves.Count > 0 ? KingState.Check : KingState.CheckMate;
        return state;
    }

    /// <summary>Analyses several pieces, but only the given moves, such as those that end a check.</summary>
    public static List<ChessPieceBattleState> ComputePieceStates(
        IReadOnlyDictionary<BoardPieceSimulator, List<Cell>> moves, BoardSimulator board, BoardPieceSimulator? king = null) =>
        [.. moves.Select(one => Analyse(one.Key, one.Value, board, king))];

    /// <summary>Returns the enemies that attack the piece on its current cell. Only pieces of the same type count.</summary>
    public static IEnumerable<BoardPieceSimulator> PieceIsUnderAttack(BoardPieceSimulator piece, BoardSimulator board)
    {
        var moves = new List<Cell>();
        foreach (var enemy in board.Pieces)
        {
            if (enemy.Team == piece.Team || enemy.Type is null || enemy.Type != piece.Type) continue;
            moves.Clear();
            // Depth 1 ignores RemoveWeakCell: a king attacks the cells beside it, even those on which it could be captured.
            foreach (var rule in enemy.MoveProviders) rule.GetMoves(enemy, board, 1, moves);
            if (moves.Contains(piece.Cell)) yield return enemy;
        }
    }

    /// <summary>Whether an enemy would attack the watched piece after a move. The watched piece may be the one that moves.</summary>
    public static bool PieceWillBeUnderAttack(BoardPieceSimulator piece, Cell to, BoardSimulator board, BoardPieceSimulator watched)
    {
        using (board.Try(piece, to)) return PieceIsUnderAttack(watched, board).Any();
    }

    /// <summary>
    /// Returns the pieces of the king's team that can prevent any attack on it, and the cells to which they can move for that.
    /// The king can be one of them.
    /// </summary>
    public static Dictionary<BoardPieceSimulator, List<Cell>> GetSavers(BoardPieceSimulator king, BoardSimulator board)
    {
        var savers = new Dictionary<BoardPieceSimulator, List<Cell>>();
        foreach (var teammate in board.Pieces.Where(piece => piece.Team == king.Team && piece.Type == king.Type).ToArray())
        {
            var moves = teammate.ComputeMoves(board)
                .FindAll(move => !board.IsTrap(move) && !PieceWillBeUnderAttack(teammate, move, board, king));
            if (moves.Count > 0) savers.Add(teammate, moves);
        }
        return savers;
    }

    /// <summary>Returns the move with the highest score, a random one of several; null if there is none.</summary>
    /// <param name="states">The pieces that could move.</param>
    /// <param name="heuristic">Returns the moves of these pieces that are worth considering, with their scores.</param>
    /// <param name="random">Chooses among moves with equal scores.</param>
    public static BoardMoveSimulator? GetBestMove(IReadOnlyList<ChessPieceBattleState> states,
        Func<IReadOnlyList<ChessPieceBattleState>, IEnumerable<(BoardMoveSimulator Move, int Score)>> heuristic, RandomNumbers random)
    {
        var moves = heuristic([.. states.Where(state => state.AvailableMoves.Count > 0)]).ToArray();
        if (moves.Length == 0) return null;
        var best = moves.Max(move => move.Score);
        return random.Pick([.. moves.Where(move => move.Score == best)]).Move;
    }

    private static ChessPieceBattleState Analyse(
        BoardPieceSimulator piece, IEnumerable<Cell> moves, BoardSimulator board, BoardPieceSimulator? king)
    {
        var state = new ChessPieceBattleState { Piece = piece };
        state.Hunters.AddRange(PieceIsUnderAttack(piece, board));
        foreach (var move in moves)
        {
            if (board.IsTrap(move)) continue;
            using var trial = board.Try(piece, move);
            if (king is not null && PieceIsUnderAttack(king, board).Any()) continue;
            state.AvailableMoves.Add(move);
            if (trial.Prey is { } captured) state.Preys.Add(captured);
            else state.NoPreyMoves.Add(move);
            (PieceIsUnderAttack(piece, board).Any() ? state.WeakMoves : state.SafeMoves).Add(move);
        }
        return state;
    }
}
