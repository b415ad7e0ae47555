using System.Runtime.InteropServices;

namespace Pawnhollow.ChessEngine;

/// <summary>
/// Random numbers for Zobrist hashing, combined by XOR to a key for a position. They are the same in every run and are never stored or
/// sent.
/// </summary>
internal static class Zobrist
{
    private const int FirstCastling = Piece.TableSize * 64;
    private const int FirstEnPassant = FirstCastling + (int)ChessEngine.CastlingRights.All + 1;
    private const int Side = FirstEnPassant + 9;

    private static readonly ulong[] Numbers = Draw();

    public static ulong SideToMove => Numbers[Side];

    public static ulong PieceOnSquare(int piece, int square) => Numbers[piece * 64 + square];

    public static ulong CastlingRights(CastlingRights rights) => Numbers[FirstCastling + (int)rights];

    /// <summary>The number for an en passant file from 1 to 8. For 0, the key does not change.</summary>
    public static ulong EnPassantFile(int file) => Numbers[FirstEnPassant + file];

    /// <summary>Calculates the key of a position from scratch. A board updates its own key with each move.</summary>
    public static ulong CalculateZobristKey(Board board)
    {
        var state = board.CurrentGameState;
        var key = EnPassantFile(state.EnPassantFile) ^ CastlingRights(state.CastlingRights);
        for (var square = 0; square < 64; square++)
            if (board.Square[square] != Piece.None) key ^= PieceOnSquare(board.Square[square], square);
        return board.IsWhiteToMove ? key : key ^ SideToMove;
    }

    private static ulong[] Draw()
    {
        var drawn = new ulong[Side + 1];
        new Random(29426028).NextBytes(MemoryMarshal.AsBytes(drawn.AsSpan()));
        drawn[FirstEnPassant] = 0;
        return drawn;
    }
}
