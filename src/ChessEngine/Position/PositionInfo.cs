namespace Pawnhollow.ChessEngine;

/// <summary>The parsed content of a FEN text.</summary>
/// <param name="Squares">The piece on each square.</param>
/// <param name="EnPassantFile">The file, 1 to 8, of a pawn that has just moved two squares, else 0.</param>
/// <param name="FiftyMovePlyCount">Plies since the last pawn move or capture.</param>
/// <param name="MoveCount">The number of the move that comes next, from 1.</param>
public sealed record PositionInfo(
    IReadOnlyList<int> Squares,
    bool WhiteToMove,
    CastlingRights CastlingRights,
    int EnPassantFile,
    int FiftyMovePlyCount,
    int MoveCount);
