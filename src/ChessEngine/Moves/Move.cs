namespace Pawnhollow.ChessEngine;

/// <summary>A move in 16 bits: six for the start square, six for the target square, four for the flag.</summary>
public readonly record struct Move(ushort Value)
{
    public static readonly Move NullMove = default;

    public Move(int startSquare, int targetSquare, MoveFlag flag = MoveFlag.None)
        : this((ushort)(startSquare | targetSquare << 6 | (int)flag << 12))
    {
    }

    public bool IsNull => Value == 0;

    public int StartSquare => Value & 63;

    public int TargetSquare => Value >> 6 & 63;

    public MoveFlag MoveFlag => (MoveFlag)(Value >> 12);

    public bool IsPromotion => MoveFlag >= MoveFlag.PromoteToQueen;

    /// <summary>The piece type to which the pawn is promoted, or none.</summary>
    public int PromotionPieceType => MoveFlag switch
    {
        MoveFlag.PromoteToQueen => Piece.Queen,
        MoveFlag.PromoteToKnight => Piece.Knight,
        MoveFlag.PromoteToRook => Piece.Rook,
        MoveFlag.PromoteToBishop => Piece.Bishop,
        _ => Piece.None,
    };

    public override string ToString() => MoveUtility.NameFromMove(this);
}
