namespace Pawnhollow.ChessEngine;

/// <summary>Lines and distances between any two squares.</summary>
internal static class PrecomputedMoveData
{
    private static readonly ulong[] Lines = ForEachPair(WholeLine);
    private static readonly ulong[] Gaps = ForEachPair(Gap);

    /// <summary>The whole line through two squares of one rank, file or diagonal, from edge to edge.</summary>
    public static ulong AlignMask(int squareA, int squareB) => Lines[squareA * 64 + squareB];

    /// <summary>The squares that lie between two squares of one line.</summary>
    public static ulong Between(int squareA, int squareB) => Gaps[squareA * 64 + squareB];

    /// <summary>Number of steps between two squares along ranks and files.</summary>
    public static int OrthogonalDistance(int squareA, int squareB)
    {
        var offset = new Coord(squareA) - new Coord(squareB);
        return Math.Abs(offset.FileIndex) + Math.Abs(offset.RankIndex);
    }

    /// <summary>Number of steps along ranks and files to the nearest of the four centre squares, 0 to 6.</summary>
    public static int CentreManhattanDistance(int square)
    {
        var (file, rank) = new Coord(square);
        return Math.Max(3 - file, file - 4) + Math.Max(3 - rank, rank - 4);
    }

    private static ulong[] ForEachPair(Func<Coord, Coord, ulong> line)
    {
        var table = new ulong[64 * 64];
        for (var i = 0; i < table.Length; i++) table[i] = line(new Coord(i / 64), new Coord(i % 64));
        return table;
    }

    private static ulong WholeLine(Coord a, Coord b)
    {
        var step = StepTowards(a, b);
        ulong line = 0;
        for (var i = -7; i <= 7; i++)
            if (a + step * i is { IsValidSquare: true } square) line |= 1UL << square.SquareIndex;
        return line;
    }

    private static ulong Gap(Coord a, Coord b)
    {
        var offset = b - a;
        var isStraight = offset.FileIndex == 0 || offset.RankIndex == 0 || Math.Abs(offset.FileIndex) == Math.Abs(offset.RankIndex);
        if (!isStraight || a == b) return 0;

        var step = StepTowards(a, b);
        ulong gap = 0;
        for (var square = a + step; square != b; square += step) gap |= 1UL << square.SquareIndex;
        return gap;
    }

    private static Coord StepTowards(Coord a, Coord b) =>
        new(Math.Sign(b.FileIndex - a.FileIndex), Math.Sign(b.RankIndex - a.RankIndex));
}
