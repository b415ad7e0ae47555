namespace Pawnhollow.ChessEngine;

/// <summary>What a FEN text says, before a board is set up with it.</summary>
/// <param name="Squares">The piece on each square.</param>
/// <param name="EnPassantFile">1 to 8 for the file of a pawn that has just gone two squares, else 0.</param>
/// <param name="FiftyMovePlyCount">Moves of either side since a pawn moved or a piece was taken.</param>
/// <param name="MoveCount">The number of the move that comes next, from 1.</param>
public sealed record PositionInfo(
    IReadOnlyList<int> Squares,
    bool WhiteToMove,
    CastlingRights CastlingRights,
    int EnPassantFile,
    int FiftyMovePlyCount,
    int MoveCount);
