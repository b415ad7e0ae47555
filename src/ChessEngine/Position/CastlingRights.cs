namespace Pawnhollow.ChessEngine;

/// <summary>The castling moves that are still allowed, because neither the king nor the rook has moved.</summary>
[Flags]
public enum CastlingRights
{
    None = 0,
    WhiteKingside = 1,
    WhiteQueenside = 2,
    BlackKingside = 4,
    BlackQueenside = 8,
    All = 15,
}
