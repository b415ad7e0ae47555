namespace Pawnhollow.ChessEngine;

/// <summary>The castles that neither a king nor a rook has given up yet.</summary>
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
