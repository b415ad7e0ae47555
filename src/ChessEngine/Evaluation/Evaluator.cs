namespace Pawnhollow.ChessEngine;

/// <summary>
/// Static evaluation of a position in centipawns: material, piece positions, pawn structure, and how close a winning side is to cornering
/// the opponent's king.
/// </summary>
internal sealed class Evaluator(EvaluationSettings settings, Random random)
{
    /// <summary>Indexed by the number of ranks left to promotion.</summary>
    private static readonly int[] PassedPawnBonuses = [0, 120, 80, 50, 30, 15, 15];

    private static readonly int[] IsolatedPawnPenaltyByCount = [0, -10, -25, -50, -75, -75, -75, -75, -75];

    /// <summary>Returns the score for the side to move; higher is better.</summary>
    public int Evaluate(Board board)
    {
        var white = new MaterialInfo(board, Piece.White);
        var black = new MaterialInfo(board, Piece.Black);

        var score = AddError(white.MaterialScore * settings.MaterialWeight) - AddError(black.MaterialScore * settings.MaterialWeight);
        score += AddError(EvaluatePieceSquareTables(board, Piece.White, black.EndgameT) * settings.PositionWeight)
            - AddError(EvaluatePieceSquareTables(board, Piece.Black, white.EndgameT) * settings.PositionWeight);
        score += AddError(MopUpEval(board, Board.WhiteIndex, white, black) * settings.KingAttackWeight)
            - AddError(MopUpEval(board, Board.BlackIndex, black, white) * settings.KingAttackWeight);
        score += AddError(EvaluatePawns(board, isWhite: true) * settings.PawnWeight)
            - AddError(EvaluatePawns(board, isWhite: false) * settings.PawnWeight);
        return board.IsWhiteToMove ? score : -score;
    }

    /// <summary>Adds the random error of a player of this strength to a part of the score.</summary>
    private int AddError(int score)
    {
        if (settings.PlayerStrength == 100) return score;
        var error = (int)((100 - settings.PlayerStrength) / 100.0 * random.NextDouble() * score);
        return random.Next(2) == 0 ? score - error : score + error;
    }

    private static int EvaluatePieceSquareTables(Board board, int colour, float endgameT)
    {
        return Sum(PieceSquareTable.Rooks, Piece.Rook) + Sum(PieceSquareTable.Knights, Piece.Knight)
            + Sum(PieceSquareTable.Bishops, Piece.Bishop) + Sum(PieceSquareTable.Queens, Piece.Queen)
            + Blend(PieceSquareTable.Pawns, PieceSquareTable.PawnsEnd, Piece.Pawn)
            + Blend(PieceSquareTable.KingStart, PieceSquareTable.KingEnd, Piece.King);

        int Blend(int[] start, int[] end, int pieceType) =>
            (int)((1 - endgameT) * Sum(start, pieceType)) + (int)(endgameT * Sum(end, pieceType));

        int Sum(int[] table, int pieceType)
        {
            var sum = 0;
            for (var left = board.PieceBitboards[pieceType | colour]; left != 0;)
                sum += PieceSquareTable.Read(table, BitBoardUtility.PopLsb(ref left), colour == Piece.White);
            return sum;
        }
    }

    /// <summary>
    /// In an endgame with more material, rewards driving the opponent's king from the centre and bringing the own king close.
    /// </summary>
    private static int MopUpEval(Board board, int colourIndex, MaterialInfo own, MaterialInfo enemy)
    {
        if (own.MaterialScore <= enemy.MaterialScore + 200 || enemy.EndgameT <= 0) return 0;
        var king = board.KingSquare(colourIndex);
        var enemyKing = board.KingSquare(1 - colourIndex);
        var closeness = 14 - PrecomputedMoveData.OrthogonalDistance(king, enemyKing);
        return (int)((PrecomputedMoveData.CentreManhattanDistance(enemyKing) * 10 + closeness * 4) * enemy.EndgameT);
    }

    private static int EvaluatePawns(Board board, bool isWhite)
    {
        var pawns = board.PieceBitboards[Piece.MakePiece(Piece.Pawn, isWhite)];
        var enemyPawns = board.PieceBitboards[Piece.MakePiece(Piece.Pawn, !isWhite)];
        var passedPawnMask = isWhite ? Bits.WhitePassedPawnMask : Bits.BlackPassedPawnMask;

        var bonus = 0;
        var isolated = 0;
        for (var left = pawns; left != 0;)
        {
            var square = BitBoardUtility.PopLsb(ref left);
            var rank = BoardHelper.RankIndex(square);
            if ((enemyPawns & passedPawnMask[square]) == 0) bonus += PassedPawnBonuses[isWhite ? 7 - rank : rank];
            if ((pawns & Bits.AdjacentFileMasks[BoardHelper.FileIndex(square)]) == 0) isolated++;
        }
        return bonus + IsolatedPawnPenaltyByCount[isolated];
    }
}
