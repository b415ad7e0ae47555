namespace Pawnhollow.Rules;

/// <summary>
/// Finds a move for the opponent. Looks one move ahead: what each piece could capture, and what it would risk. Works on its own copy of the
/// board, so it can run on any thread.
/// </summary>
/// <param name="board">The copy. Nothing else may use it during the search.</param>
/// <param name="team">The team that moves.</param>
/// <param name="atRandom">Picks any legal move instead of the best one, so that children can win.</param>
/// <param name="random">A random number generator that nothing else uses, since the search may run on another thread.</param>
public sealed class OpponentMoveSearch(BoardSimulator board, string team, bool atRandom, RandomNumbers random)
{
    /// <summary>The type of the pieces that can move.</summary>
    public BoardPieceType ChessPieceType { get; init; } = BoardPieceType.Chess;

    public OpponentMoveResult ComputeBestMove()
    {
        var pieces = board.Pieces.Where(piece => piece.Type == ChessPieceType && piece.Team == team).ToArray();
        var king = board.GetKing(team);
        var kingState = king is null ? null : PieceAnalysis.ComputePieceState(king, board);
        // In check, only moves that end it are legal.
        var states = kingState is { Hunters.Count: > 0 }
            ? PieceAnalysis.ComputePieceStates(kingState.Savers, board, king)
            : [.. pieces.Select(piece => piece == king ? kingState! : PieceAnalysis.ComputePieceState(piece, board, king))];
        return new OpponentMoveResult(kingState, PieceAnalysis.GetBestMove(states, atRandom ? EvaluateRandomMoves : EvaluateMoves, random));
    }

    /// <summary>Returns the best move of each piece.</summary>
    private static IEnumerable<(BoardMoveSimulator Move, int Score)> EvaluateMoves(IReadOnlyList<ChessPieceBattleState> states) =>
        states.Select(EvaluateMove);

    /// <summary>Returns all legal moves, with equal scores.</summary>
    private static IEnumerable<(BoardMoveSimulator Move, int Score)> EvaluateRandomMoves(IReadOnlyList<ChessPieceBattleState> states) =>
        states.SelectMany(state => state.AvailableMoves.Select(cell => (new BoardMoveSimulator(state.Piece, state.Piece.Cell, cell), 1)));

    /// <summary>Returns the move with the best score. A capture comes before a quiet move with the same score.</summary>
    private static (BoardMoveSimulator Move, int Score) EvaluateMove(ChessPieceBattleState state)
    {
        var piece = state.Piece;
        var captures = state.Preys.Select(target => (Move: new BoardMoveSimulator(piece, piece.Cell, target.Cell, target),
            Score: ChessUtils.GetPieceValue(target) - Risk(target.Cell)));
        var quiet = state.NoPreyMoves.Select(cell => (Move: new BoardMoveSimulator(piece, piece.Cell, cell), Score: -Risk(cell)));
        return captures.Concat(quiet).MaxBy(move => move.Score);

        // The value of the piece if it could be captured on that cell, else 0.
        int Risk(Cell cell) => state.WeakMoves.Contains(cell) ? ChessUtils.GetPieceValue(piece) : 0;
    }
}
