using System.Numerics;

namespace Pawnhollow.ChessEngine;

/// <summary>
/// Bitboards: sets of squares as 64-bit numbers, bit 0 for a1 and bit 63 for h8. Also the moves of the pieces that don't slide.
/// </summary>
public static class BitBoardUtility
{
    private const ulong FileA = 0x0101010101010101;
    private const ulong FileH = FileA << 7;

    public static readonly ulong[] KnightAttacks =
        Jumps(new(1, 2), new(2, 1), new(2, -1), new(1, -2), new(-1, -2), new(-2, -1), new(-2, 1), new(-1, 2));

    public static readonly ulong[] KingMoves = Jumps([.. BoardHelper.RookDirections, .. BoardHelper.BishopDirections]);

    public static readonly ulong[] WhitePawnAttacks = Jumps(new(-1, 1), new(1, 1));

    public static readonly ulong[] BlackPawnAttacks = Jumps(new(-1, -1), new(1, -1));

    /// <summary>Removes the lowest square from a set, which must not be empty, and returns it.</summary>
    public static int PopLsb(ref ulong bitboard)
    {
        var square = BitOperations.TrailingZeroCount(bitboard);
        bitboard &= bitboard - 1;
        return square;
    }

    public static bool ContainsSquare(ulong bitboard, int square) => (bitboard >> square & 1) != 0;

    /// <summary>Returns all squares attacked by these pawns.</summary>
    public static ulong PawnAttacks(ulong pawnBitboard, bool isWhite) => isWhite
        ? (pawnBitboard << 9 & ~FileA) | (pawnBitboard << 7 & ~FileH)
        : (pawnBitboard >> 7 & ~FileA) | (pawnBitboard >> 9 & ~FileH);

    /// <summary>Shifts up the board for a positive number and down for a negative one.</summary>
    public static ulong Shift(ulong bitboard, int numSquaresToShift) =>
        numSquaresToShift > 0 ? bitboard << numSquaresToShift : bitboard >> -numSquaresToShift;

    private static ulong[] Jumps(params ReadOnlySpan<Coord> steps)
    {
        var reached = new ulong[64];
        for (var square = 0; square < 64; square++)
        {
            foreach (var step in steps)
                if ((new Coord(square) + step) is { IsValidSquare: true } target) reached[square] |= 1UL << target.SquareIndex;
        }
        return reached;
    }
}
