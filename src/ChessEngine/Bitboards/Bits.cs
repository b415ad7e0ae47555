namespace Pawnhollow.ChessEngine;

/// <summary>Bitboards of files and of the squares ahead of each pawn, for pawn evaluation and pawn moves.</summary>
internal static class Bits
{
    public static readonly ulong[] FileMask = [.. Enumerable.Range(0, 8).Select(file => 0x0101010101010101UL << file)];

    public static readonly ulong[] AdjacentFileMasks =
        [.. Enumerable.Range(0, 8).Select(file => (file > 0 ? FileMask[file - 1] : 0) | (file < 7 ? FileMask[file + 1] : 0))];

    /// <summary>Squares from which black pawns could block or capture a white pawn on its way to promotion.</summary>
    public static readonly ulong[] WhitePassedPawnMask = [.. Enumerable.Range(0, 64).Select(square => Lanes(square) & RanksAbove(square))];

    /// <summary>Squares from which white pawns could block or capture a black pawn on its way to promotion.</summary>
    public static readonly ulong[] BlackPassedPawnMask = [.. Enumerable.Range(0, 64).Select(square => Lanes(square) & RanksBelow(square))];

    private static ulong Lanes(int square) =>
        FileMask[BoardHelper.FileIndex(square)] | AdjacentFileMasks[BoardHelper.FileIndex(square)];

    private static ulong RanksAbove(int square) => ~0UL << 8 * BoardHelper.RankIndex(square) << 8;

    private static ulong RanksBelow(int square) => (1UL << 8 * BoardHelper.RankIndex(square)) - 1;
}
