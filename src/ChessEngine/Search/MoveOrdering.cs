namespace Pawnhollow.ChessEngine;

/// <summary>
/// Sorts the most promising moves first, because alpha-beta search skips most other moves if it sees the best one early. Learns from the
/// moves that caused cut-offs.
/// </summary>
internal sealed class MoveOrdering
{
    private const int HashMoveScore = 100_000_000;
    private const int WinningCaptureBias = 8_000_000;
    private const int PromoteBias = 6_000_000;
    private const int KillerBias = 4_000_000;
    private const int LosingCaptureBias = 2_000_000;

    private const int MaxKillerMovePly = 32;

    /// <summary>Value of each piece type in an exchange.</summary>
    private static readonly int[] PieceValues = [0, 100, 300, 320, 500, 900, 0];

    /// <summary>Piece-square table of each piece type. Pawns and kings have none here.</summary>
    private static readonly int[]?[] SquareTables =
        [null, null, PieceSquareTable.Knights, PieceSquareTable.Bishops, PieceSquareTable.Rooks, PieceSquareTable.Queens, null];

    private readonly int[] moveScores = new int[MoveGenerator.MaxMoves];
    private readonly Killers[] killerMoves = new Killers[MaxKillerMovePly];
    private readonly int[,,] history = new int[2, 64, 64];

    public void ClearHistory() => Array.Clear(history);

    /// <summary>Records a quiet move that caused a cut-off.</summary>
    public void AddCutOff(Move move, int colourIndex, int plyFromRoot, int plyRemaining)
    {
        if (plyFromRoot < MaxKillerMovePly) killerMoves[plyFromRoot].Add(move);
        history[colourIndex, move.StartSquare, move.TargetSquare] += plyRemaining * plyRemaining;
    }

    /// <summary>Sorts the moves of the side to move, most promising first.</summary>
    /// <param name="hashMove">The best move of an earlier search.</param>
    /// <param name="opponentAttacks">Squares attacked by the opponent.</param>
    /// <param name="opponentPawnAttacks">Squares attacked by the opponent's pawns.</param>
    /// <param name="plyFromRoot">Distance from the root in plies; null in the quiescence search.</param>
    public void OrderMoves(
        Move hashMove, Board board, Span<Move> moves, ulong opponentAttacks, ulong opponentPawnAttacks, int? plyFromRoot)
    {
        var killers = plyFromRoot < MaxKillerMovePly ? killerMoves[plyFromRoot.Value] : default;
        for (var i = 0; i < moves.Length; i++)
            moveScores[i] = moves[i] == hashMove ? HashMoveScore : Score(moves[i]);
        Quicksort(moves, 0, moves.Length - 1);

        int Score(Move move)
        {
            var target = move.TargetSquare;
            var piece = board.Square[move.StartSquare];
            var type = Piece.PieceType(piece);
            var captured = Piece.PieceType(board.Square[target]);
            var isAttacked = BitBoardUtility.ContainsSquare(opponentAttacks, target);

            var score = 0;
            if (captured != Piece.None)
            {
                var gain = PieceValues[captured] - PieceValues[type];
                score += (gain >= 0 || !isAttacked ? WinningCaptureBias : LosingCaptureBias) + gain;
            }
            else
            {
                if (move.MoveFlag == MoveFlag.PromoteToQueen) score += PromoteBias;
                if (killers.Match(move)) score += KillerBias;
                score += history[board.MoveColourIndex, move.StartSquare, target];
            }

            if (SquareTables[type] is not { } table) return score;
            // Reads the table from the opponent's side, unlike the evaluator. This affects only the order in which moves are tried.
            var fromOtherSide = !Piece.IsWhite(piece);
            score += PieceSquareTable.Read(table, target, fromOtherSide) - PieceSquareTable.Read(table, move.StartSquare, fromOtherSide);
            if (BitBoardUtility.ContainsSquare(opponentPawnAttacks, target)) return score - 50;
            return isAttacked ? score - 25 : score;
        }
    }

    /// <summary>
    /// Sorts moves and scores together, highest first, without allocating. Another algorithm would order equal scores differently, and the
    /// computer would play other moves.
    /// </summary>
    private void Quicksort(Span<Move> moves, int low, int high)
    {
        while (low < high)
        {
            var middle = Partition(moves, low, high);
            Quicksort(moves, low, middle - 1);
            low = middle + 1;
        }
    }

    private int Partition(Span<Move> moves, int low, int high)
    {
        var pivot = moveScores[high];
        var next = low;
        for (var i = low; i < high; i++)
            if (moveScores[i] > pivot) Swap(moves, next++, i);
        Swap(moves, next, high);
        return next;
    }

    private void Swap(Span<Move> moves, int a, int b)
    {
        (moves[a], moves[b]) = (moves[b], moves[a]);
        (moveScores[a], moveScores[b]) = (moveScores[b], moveScores[a]);
    }
}
