namespace Pawnhollow.ChessEngine;

/// <summary>
/// Converts moves from and to their names: start and target square, and the new piece of a promotion, as in e2e4 or e7e8=q.
/// </summary>
public static class MoveUtility
{
    /// <summary>Returns the move with this name on the board. It must be a legal move; e7e8q is accepted too.</summary>
    public static Move MoveFromName(string moveName, Board board)
    {
        var start = BoardHelper.SquareIndexFromName(moveName);
        var target = BoardHelper.SquareIndexFromName(moveName.AsSpan(2));
        var step = new Coord(target) - new Coord(start);

        var flag = Piece.PieceType(board.Square[start]) switch
        {
            Piece.King when Math.Abs(step.FileIndex) >= 2 => MoveFlag.Castle,
            Piece.Pawn when moveName.Length > 4 => PromotionFlag(moveName[^1]),
            Piece.Pawn when Math.Abs(step.RankIndex) == 2 => MoveFlag.PawnTwoUp,
            Piece.Pawn when step.FileIndex != 0 && board.Square[target] == Piece.None => MoveFlag.EnPassantCapture,
            _ => MoveFlag.None,
        };
        return new Move(start, target, flag);
    }

    public static string NameFromMove(Move move)
    {
        var name = BoardHelper.SquareNameFromIndex(move.StartSquare) + BoardHelper.SquareNameFromIndex(move.TargetSquare);
        return move.IsPromotion ? $"{name}={Piece.Letters[move.PromotionPieceType]}" : name;
    }

    private static MoveFlag PromotionFlag(char letter) => letter switch
    {
        'q' => MoveFlag.PromoteToQueen,
        'n' => MoveFlag.PromoteToKnight,
        'r' => MoveFlag.PromoteToRook,
        'b' => MoveFlag.PromoteToBishop,
        _ => MoveFlag.None,
    };
}
