using System.Runtime.CompilerServices;

namespace Pawnhollow.ChessEngine;

/// <summary>
/// Finds moves for one computer player in one match, with iterative deepening and alpha-beta search. Keeps its transposition table for the
/// next turn, unless the player makes errors.
/// </summary>
/// <remarks>The search makes its moves on the board of the match, so no other code may use that board until the task has ended.</remarks>
public sealed class Searcher
{
    private const int DeepestIteration = 256;
    private const int MaxExtensions = 16;
    private const int ImmediateMateScore = 100_000;
    private const int Infinity = 9_999_999;

    /// <summary>Sizes of the transposition table: 1 MB for a search of up to 4 plies, 64 MB for a deeper one.</summary>
    private const int SmallTable = 1 << 16;
    private const int LargeTable = 1 << 22;

    private readonly Board board;
    private readonly SearchSettings settings;
    private readonly Random random;
    private readonly MoveGenerator moveGenerator = new() { PromotionsToGenerate = PromotionMode.QueenAndKnight };
    private readonly MoveOrdering moveOrdering = new();
    private readonly HumanErrorModel humanErrorModel;
    private readonly Evaluator evaluator;

    private TranspositionTable transpositionTable = null!;
    private Move bestMoveThisIteration;
    private int bestEvalThisIteration;
    private int bestEval;
    private bool moveIsFromPartialSearch;
    private int positionsEvaluated;
    private long cutOffs;
    private volatile bool searchCancelled;

    /// <param name="board">The board of the match.</param>
    /// <param name="settings">How well the player plays.</param>
    /// <param name="random">Source of a weaker player's errors; pass a seeded one to reproduce them.</param>
    public Searcher(Board board, SearchSettings settings, Random? random = null)
    {
        this.board = board;
        this.settings = settings;
        this.random = random ?? new Random();
        humanErrorModel = new HumanErrorModel(settings, this.random);
        evaluator = new Evaluator(settings.EvaluationSettings, this.random);
    }

    /// <summary>The greatest depth that the last search has completed.</summary>
    public int CurrentDepth { get; private set; }

    /// <summary>The best move found so far. It is final when the task of the search has ended.</summary>
    public Move BestMoveSoFar { get; private set; }

    public SearchDiagnostics Diagnostics =>
        new(CurrentDepth, positionsEvaluated, cutOffs, BestMoveSoFar, bestEval, moveIsFromPartialSearch);

    /// <summary>Returns true if the score means a forced mate, by either side.</summary>
    public static bool IsMateScore(int score) => score != int.MinValue && Math.Abs(score) > ImmediateMateScore - 1000;

    /// <summary>
    /// Searches for the best move on a separate thread, until <see cref="EndSearch"/> or the depth limit ends it. When the task ends, the
    /// board is as it was.
    /// </summary>
    /// <param name="cancellationToken">
    /// Cancels the search when the move is no longer needed. The task then returns the best move so far, which may be the null move.
    /// </param>
    public Task<Move> Search(CancellationToken cancellationToken = default)
    {
        Begin();
        return LowPriorityThread.Run(() => Deepen(cancellationToken));
    }

    /// <summary>Searches on the calling thread. Needs a <see cref="SearchSettings.FixedSearchDepth"/>, or it would not end.</summary>
    public Move SearchInLine()
    {
        Begin();
        return Deepen(CancellationToken.None);
    }

    /// <summary>
    /// Stops a running search, from any thread. Its task does not fail: it returns the best move so far, as soon as the search has undone
    /// its moves.
    /// </summary>
    public void EndSearch() => searchCancelled = true;

    private void Begin()
    {
        BestMoveSoFar = Move.NullMove;
        CurrentDepth = bestEval = positionsEvaluated = 0;
        cutOffs = 0;
        moveIsFromPartialSearch = false;
        moveOrdering.ClearHistory();
        searchCancelled = false;
    }

    private Move Deepen(CancellationToken cancellationToken)
    {
        using var registration = cancellationToken.Register(EndSearch);

        // Created here, on the search thread, because allocating a large table takes longer than a frame.
        transpositionTable ??= new TranspositionTable(board, settings.FixedSearchDepth is >= 0 and <= 4 ? SmallTable : LargeTable);
        humanErrorModel.Begin(board);
        if (!humanErrorModel.IsPerfect) transpositionTable.Clear();

        var deepest = settings.FixedSearchDepth < 0 ? DeepestIteration : settings.FixedSearchDepth;
        for (var depth = 1; depth <= deepest; depth++)
        {
            bestMoveThisIteration = Move.NullMove;
            AlphaBeta(depth, 0, -Infinity, Infinity, 0);
            if (cancellationToken.IsCancellationRequested) return BestMoveSoFar;

            // The best move of the previous depth is searched first, so even a partial iteration can only improve the result.
            if (bestMoveThisIteration.IsNull) break;
            BestMoveSoFar = bestMoveThisIteration;
            bestEval = bestEvalThisIteration;
            moveIsFromPartialSearch = searchCancelled;
            if (searchCancelled) break;
            CurrentDepth = depth;
        }

        if (BestMoveSoFar.IsNull) BestMoveSoFar = GetRandomMove();
        return BestMoveSoFar;
    }

    private Move GetRandomMove()
    {
        var moves = moveGenerator.GenerateMoves(board);
        return moves.Length == 0 ? Move.NullMove : moves[random.Next(moves.Length)];
    }

    /// <summary>Returns the score for the side to move if both sides play their best for <paramref name="plyRemaining"/> plies.</summary>
    /// <param name="alpha">Score that the side to move can already get elsewhere; lower scores don't matter.</param>
    /// <param name="beta">Score to which the opponent can already limit it elsewhere; the opponent won't allow a higher one.</param>
    [SkipLocalsInit]
    private int AlphaBeta(int plyRemaining, int plyFromRoot, int alpha, int beta, int extensions)
    {
        if (searchCancelled) return 0;

        var isRoot = plyFromRoot == 0;
        if (!isRoot)
        {
            if (board.Repetitions > 0) return 0;
            if (board.CurrentGameState.FiftyMoveCounter >= 100) return IsMate() ? plyFromRoot - ImmediateMateScore : 0;

            // Mate distance pruning: once a shorter mate is known, a longer one can't improve the result.
            alpha = Math.Max(alpha, plyFromRoot - ImmediateMateScore);
            beta = Math.Min(beta, ImmediateMateScore - plyFromRoot);
            if (alpha >= beta) return alpha;
        }

        // Always search the root: the table does not know the moves of the match, and would repeat positions forever.
        if (!isRoot && transpositionTable.TryLookup(plyRemaining, plyFromRoot, alpha, beta, out var known)) return known;

        if (plyRemaining == 0) return QuiescenceSearch(alpha, beta);

        var moves = moveGenerator.GenerateMoves(board, stackalloc Move[MoveGenerator.MaxMoves], includeQuietMoves: true);
        if (moves.IsEmpty) return moveGenerator.InCheck() ? plyFromRoot - ImmediateMateScore : 0;
        var hashMove = isRoot ? BestMoveSoFar : transpositionTable.StoredMove;
        moveOrdering.OrderMoves(
            hashMove, board, moves, moveGenerator.OpponentAttackMap, moveGenerator.OpponentPawnAttackMap, plyFromRoot);

        var bound = Bound.Upper;
        var bestMove = Move.NullMove;
        var hasSeenAny = false;
        for (var i = 0; i < moves.Length; i++)
        {
            var move = moves[i];
            var captured = board.Square[move.TargetSquare];
            var isCapture = captured != Piece.None;
            board.MakeMove(move, inSearch: true);
            if (humanErrorModel.Overlooks(move, byWhite: !board.IsWhiteToMove, captured, board.IsInCheck()))
            {
                board.UnmakeMove(move, inSearch: true);
                continue;
            }
            hasSeenAny = true;
            var extension = extensions < MaxExtensions && IsForcing(move) ? 1 : 0;

            // The error is added to the score below, so shift the bounds by it.
            var error = isRoot ? humanErrorModel.Misjudge(move) : 0;
            var (low, high) = (alpha - error, beta - error);

            // Late move reduction: late quiet moves are seldom good, so a shallow search decides whether a full search is worth it.
            var isReduced = i >= 3 && !isCapture && extension == 0 && plyRemaining >= 3;
            var value = isReduced ? -AlphaBeta(plyRemaining - 2, plyFromRoot + 1, -low - 1, -low, extensions) : Infinity;
            if (value > low) value = -AlphaBeta(plyRemaining - 1 + extension, plyFromRoot + 1, -high, -low, extensions + extension);
            var eval = value + error;

            board.UnmakeMove(move, inSearch: true);
            if (searchCancelled) return 0;

            if (eval >= beta)
            {
                transpositionTable.Store(plyRemaining, plyFromRoot, beta, Bound.Lower, move);
                if (!isCapture) moveOrdering.AddCutOff(move, board.MoveColourIndex, plyFromRoot, plyRemaining);
                cutOffs++;
                return beta;
            }
            if (eval > alpha)
            {
                bound = Bound.Exact;
                bestMove = move;
                alpha = eval;
                if (isRoot)
                {
                    bestMoveThisIteration = move;
                    bestEvalThisIteration = eval;
                }
            }
        }

        if (!hasSeenAny) return isRoot ? alpha : QuiescenceSearch(alpha, beta);
        transpositionTable.Store(plyRemaining, plyFromRoot, alpha, bound, bestMove);
        return alpha;
    }

    private bool IsMate() =>
        board.IsInCheck() && moveGenerator.GenerateMoves(board, stackalloc Move[MoveGenerator.MaxMoves], includeQuietMoves: true).IsEmpty;

    /// <summary>Returns true if the last move extends the search by one ply: a check, or a pawn one step from promotion.</summary>
    private bool IsForcing(Move move) =>
        board.IsInCheck()
        || (Piece.PieceType(board.Square[move.TargetSquare]) == Piece.Pawn && BoardHelper.RankIndex(move.TargetSquare) is 1 or 6);

    /// <summary>Searches only captures and promotions to a queen, so that no position is evaluated in the middle of an exchange.</summary>
    [SkipLocalsInit]
    private int QuiescenceSearch(int alpha, int beta)
    {
        if (searchCancelled) return 0;

        // Stand pat: the side to move does not have to capture.
        var eval = evaluator.Evaluate(board);
        positionsEvaluated++;
        if (eval >= beta)
        {
            cutOffs++;
            return beta;
        }
        alpha = Math.Max(alpha, eval);

        var moves = moveGenerator.GenerateMoves(board, stackalloc Move[MoveGenerator.MaxMoves], includeQuietMoves: false);
        moveOrdering.OrderMoves(
            Move.NullMove, board, moves, moveGenerator.OpponentAttackMap, moveGenerator.OpponentPawnAttackMap, plyFromRoot: null);
        foreach (var move in moves)
        {
            if (humanErrorModel.Overlooks(move, board.IsWhiteToMove, board.Square[move.TargetSquare], isCheck: false)) continue;
            board.MakeMove(move, inSearch: true);
            eval = -QuiescenceSearch(-beta, -alpha);
            board.UnmakeMove(move, inSearch: true);
            if (eval >= beta)
            {
                cutOffs++;
                return beta;
            }
            alpha = Math.Max(alpha, eval);
        }
        return alpha;
    }
}
