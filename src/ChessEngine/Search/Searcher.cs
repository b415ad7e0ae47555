using System.Runtime.CompilerServices;

namespace Pawnhollow.ChessEngine;

/// <summary>
/// Thinks of a move for one computer player in one match. It looks one move ahead, then two, and so on until it is stopped, and keeps what
/// it learnt for the next turn.
/// </summary>
/// <remarks>The search plays on the board of the match itself, so no other code may touch that board until the task has ended.</remarks>
public sealed class Searcher
{
    private const int DeepestIteration = 256;
    private const int MaxExtensions = 16;
    private const int ImmediateMateScore = 100_000;
    private const int Infinity = 9_999_999;

    /// <summary>Positions to remember: 1 MB for who looks a few moves ahead, 64 MB for who thinks on and on.</summary>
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
    /// <param name="random">Where a weaker player's errors come from; give a seeded one to see the same errors again.</param>
    public Searcher(Board board, SearchSettings settings, Random? random = null)
    {
        this.board = board;
        this.settings = settings;
        this.random = random ?? new Random();
        humanErrorModel = new HumanErrorModel(settings, this.random);
        evaluator = new Evaluator(settings.EvaluationSettings, this.random);
    }

    /// <summary>The depth that the last search has looked through to its end.</summary>
    public int CurrentDepth { get; private set; }

    /// <summary>The answer so far. It is final when the task of the search has ended.</summary>
    public Move BestMoveSoFar { get; private set; }

    public SearchDiagnostics Diagnostics =>
        new(CurrentDepth, positionsEvaluated, cutOffs, BestMoveSoFar, bestEval, moveIsFromPartialSearch);

    /// <summary>Whether a score stands for a forced mate, by either side.</summary>
    public static bool IsMateScore(int score) => score != int.MinValue && Math.Abs(score) > ImmediateMateScore - 1000;

    /// <summary>
    /// Looks for the best move on a thread of its own, until <see cref="EndSearch"/> or the depth of the settings ends it. The task never
    /// fails for being stopped, and the board is then as it was.
    /// </summary>
    /// <param name="cancellationToken">
    /// Says that the move is not wanted any more. The search ends at once with what it has, which may be the null move.
    /// </param>
    public Task<Move> Search(CancellationToken cancellationToken = default)
    {
        Begin();
        return LowPriorityThread.Run(() => Deepen(cancellationToken));
    }

    /// <summary>Looks for the best move on the thread of the caller, who needs a <see cref="SearchSettings.FixedSearchDepth"/>.</summary>
    public Move SearchInLine()
    {
        Begin();
        return Deepen(CancellationToken.None);
    }

    /// <summary>Asks a running search for its answer, from any thread. The task ends as soon as the search has cleared its board.</summary>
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
        using var ending = cancellationToken.Register(EndSearch);

        // Not made before, since a large one takes longer than a frame, and this is the thread of the search.
        transpositionTable ??= new TranspositionTable(board, settings.FixedSearchDepth is >= 0 and <= 4 ? SmallTable : LargeTable);
        humanErrorModel.Begin(board);
        if (!humanErrorModel.IsPerfect) transpositionTable.Clear();

        var deepest = settings.FixedSearchDepth < 0 ? DeepestIteration : settings.FixedSearchDepth;
        for (var depth = 1; depth <= deepest; depth++)
        {
            bestMoveThisIteration = Move.NullMove;
            AlphaBeta(depth, 0, -Infinity, Infinity, 0);
            if (cancellationToken.IsCancellationRequested) return BestMoveSoFar;

            // The best move of the last depth is looked at first, so even a part of an iteration can only improve on it.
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

    /// <summary>The score of the position for the side to move, if both sides play their best for so many moves.</summary>
    /// <param name="alpha">What the side to move can already get elsewhere: less than that does not matter.</param>
    /// <param name="beta">What the enemy can already hold it to elsewhere: more than that will not be allowed.</param>
    [SkipLocalsInit]
    private int AlphaBeta(int plyRemaining, int plyFromRoot, int alpha, int beta, int extensions)
    {
        if (searchCancelled) return 0;

        var isRoot = plyFromRoot == 0;
        if (!isRoot)
        {
            if (board.Repetitions > 0) return 0;
            if (board.CurrentGameState.FiftyMoveCounter >= 100) return IsMate() ? plyFromRoot - ImmediateMateScore : 0;

            // A mate that was found nearer to the root makes a later one worthless.
            alpha = Math.Max(alpha, plyFromRoot - ImmediateMateScore);
            beta = Math.Min(beta, ImmediateMateScore - plyFromRoot);
            if (alpha >= beta) return alpha;
        }

        // The root itself is looked at anew each time. The table knows nothing of the game so far, and would repeat it for ever.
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

            // A move that seems better than it is needs to be worth less, so the bounds move too.
            var error = isRoot ? humanErrorModel.Misjudge(move) : 0;
            var (low, high) = (alpha - error, beta - error);

            // Late quiet moves are seldom good. A short look tells whether this one deserves a full one.
            var isDoubtful = i >= 3 && !isCapture && extension == 0 && plyRemaining >= 3;
            var worth = isDoubtful ? -AlphaBeta(plyRemaining - 2, plyFromRoot + 1, -low - 1, -low, extensions) : Infinity;
            if (worth > low) worth = -AlphaBeta(plyRemaining - 1 + extension, plyFromRoot + 1, -high, -low, extensions + extension);
            var eval = worth + error;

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

    /// <summary>Whether the move that was just made is followed one move further: a check, or a pawn close to promotion.</summary>
    private bool IsForcing(Move move) =>
        board.IsInCheck()
        || (Piece.PieceType(board.Square[move.TargetSquare]) == Piece.Pawn && BoardHelper.RankIndex(move.TargetSquare) is 1 or 6);

    /// <summary>Goes on with captures only, so that no position is judged in the middle of an exchange.</summary>
    [SkipLocalsInit]
    private int QuiescenceSearch(int alpha, int beta)
    {
        if (searchCancelled) return 0;

        // No side has to take anything.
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
