namespace Pawnhollow.Rules;

/// <summary>Looks ahead on a copy of a board: attacks, safe moves, check and mate. It works in any thread.</summary>
public static class PieceAnalysis
{
    /// <summary>All about one piece.</summary>
    /// <param name="king">Its king on the same simulator, to leave out moves that would expose it.</param>
    public static ChessPieceBattleState ComputePieceState(BoardPieceSimulator piece, BoardSimulator board, BoardPieceSimulator? king = null)
    {
        var state = Analyse(piece, piece.ComputeMoves(board).Distinct(), board, king);
        if (piece.PieceName != "k" || state.Hunters.Count == 0) return state;
        foreach (var (saver, moves) in GetSavers(piece, board)) state.Savers.Add(saver, moves);
        state.State = state.Savers.Count > 0 || state.SafeMoves.Count > 0 ? KingState.Check : KingState.CheckMate;
        return state;
    }

    /// <summary>The same for several pieces of which only some moves come into question, such as those that save a king.</summary>
    public static List<ChessPieceBattleState> ComputePieceStates(
        IReadOnlyDictionary<BoardPieceSimulator, List<Cell>> moves, BoardSimulator board, BoardPieceSimulator? king = null) =>
        [.. moves.Select(one => Analyse(one.Key, one.Value, board, king))];

    /// <summary>Who attacks the piece where it stands: enemies of its own kind.</summary>
    public static IEnumerable<BoardPieceSimulator> PieceIsUnderAttack(BoardPieceSimulator piece, BoardSimulator board)
    {
        var moves = new List<Cell>();
        foreach (var enemy in board.Pieces)
        {
            if (enemy.Team == piece.Team || enemy.Type is null || enemy.Type != piece.Type) continue;
            moves.Clear();
            // One step deeper: enemies don't ask in turn whether they would be safe.
            foreach (var rule in enemy.MoveProviders) rule.GetMoves(enemy, board, 1, moves);
            if (moves.Contains(piece.Cell)) yield return enemy;
        }
    }

    /// <summary>Whether an enemy would attack the watched piece after a move, which can be its own.</summary>
    public static bool PieceWillBeUnderAttack(BoardPieceSimulator piece, Cell to, BoardSimulator board, BoardPieceSimulator watched)
    {
        using (board.Try(piece, to)) return PieceIsUnderAttack(watched, board).Any();
    }

    /// <summary>Who of a king's team can move so that no enemy attacks it, and where to. The king can be among them.</summary>
    public static Dictionary<BoardPieceSimulator, List<Cell>> GetSavers(BoardPieceSimulator king, BoardSimulator board)
    {
        var savers = new Dictionary<BoardPieceSimulator, List<Cell>>();
        foreach (var mate in board.Pieces.Where(piece => piece.Team == king.Team && piece.Type == king.Type).ToArray())
        {
            var moves = mate.ComputeMoves(board).FindAll(move => !board.IsTrap(move) && !PieceWillBeUnderAttack(mate, move, board, king));
            if (moves.Count > 0) savers.Add(mate, moves);
        }
        return savers;
    }

    /// <summary>The move that is worth most to the heuristic; one of the best by chance, or none.</summary>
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
            if (trial.Prey is { } prey) state.Preys.Add(prey);
            else state.NoPreyMoves.Add(move);
            (PieceIsUnderAttack(piece, board).Any() ? state.WeakMoves : state.SafeMoves).Add(move);
        }
        return state;
    }
}
