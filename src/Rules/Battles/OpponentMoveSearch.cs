namespace Pawnhollow.Rules;

/// <summary>
/// Chooses a move for the other side: what each piece could take, and what it would risk, one move ahead. It works on its
/// own copy of the board, in any thread.
/// </summary>
/// <param name="board">The copy, which nothing else uses meanwhile.</param>
/// <param name="team">Whose turn it is.</param>
/// <param name="atRandom">Makes any legal move, so that a child can win.</param>
/// <param name="random">A source of chance of its own.</param>
public sealed class OpponentMoveSearch(BoardSimulator board, string team, bool atRandom, RandomNumbers random)
{
    public OpponentMoveResult ComputeBestMove()
    {
        var pieces = board.Pieces.Where(piece => piece.Type == BoardPieceType.Chess && piece.Team == team).ToArray();
        var king = board.GetKing(team);
        var kingState = king is null ? null : PieceAnalysis.ComputePieceState(king, board);
        // In check only those moves count that end it.
        var states = kingState is { Hunters.Count: > 0 }
            ? PieceAnalysis.ComputePieceStates(kingState.Savers, board, king)
            : [.. pieces.Select(piece => piece == king ? kingState! : PieceAnalysis.ComputePieceState(piece, board, king))];
        return new OpponentMoveResult(kingState, PieceAnalysis.GetBestMove(states, atRandom ? EvaluateRandomMoves : EvaluateMoves, random));
    }

    /// <summary>The best idea of each piece.</summary>
    private static IEnumerable<(BoardMoveSimulator Move, int Score)> EvaluateMoves(IReadOnlyList<ChessPieceBattleState> states) =>
        states.Select(EvaluateMove);

    /// <summary>All moves, each as good as any other.</summary>
    private static IEnumerable<(BoardMoveSimulator Move, int Score)> EvaluateRandomMoves(IReadOnlyList<ChessPieceBattleState> states) =>
        states.SelectMany(state => state.AvailableMoves.Select(cell => (new BoardMoveSimulator(state.Piece, state.Piece.Cell, cell), 1)));

    /// <summary>A capture goes before a quiet move that is worth the same.</summary>
    private static (BoardMoveSimulator Move, int Score) EvaluateMove(ChessPieceBattleState state)
    {
        var piece = state.Piece;
        var captures = state.Preys.Select(prey => (Move: new BoardMoveSimulator(piece, piece.Cell, prey.Cell, prey),
            Score: ChessUtils.GetPieceValue(prey) - Risk(prey.Cell)));
        var quiet = state.NoPreyMoves.Select(cell => (Move: new BoardMoveSimulator(piece, piece.Cell, cell), Score: -Risk(cell)));
        return captures.Concat(quiet).MaxBy(move => move.Score);

        // The piece may be taken there.
        int Risk(Cell cell) => state.WeakMoves.Contains(cell) ? ChessUtils.GetPieceValue(piece) : 0;
    }
}
