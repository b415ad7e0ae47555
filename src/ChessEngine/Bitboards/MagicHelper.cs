namespace Pawnhollow.ChessEngine;

/// <summary>Walks the ways of rooks and bishops square by square, to fill the tables from which <see cref="Magic"/> answers.</summary>
internal static class MagicHelper
{
    /// <summary>The squares on which a piece would shorten the slider's way. The last square of each way cannot.</summary>
    public static ulong CreateMovementMask(int squareIndex, bool ortho)
    {
        ulong mask = 0;
        foreach (var step in Directions(ortho))
        {
            for (var square = new Coord(squareIndex) + step; (square + step).IsValidSquare; square += step)
                mask |= 1UL << square.SquareIndex;
        }
        return mask;
    }

    /// <summary>Every way to place blockers on the squares of a mask.</summary>
    public static IEnumerable<ulong> CreateAllBlockerBitboards(ulong movementMask)
    {
        ulong blockers = 0;
        do
        {
            yield return blockers;
            // Counts up within the mask: the bits outside it are full, so that a carry jumps over them.
            blockers = (blockers - movementMask) & movementMask;
        }
        while (blockers != 0);
    }

    /// <summary>The squares that a slider reaches, up to the first blocker in each direction and with it.</summary>
    public static ulong LegalMoveBitboardFromBlockers(int startSquare, ulong blockerBitboard, bool ortho)
    {
        ulong reached = 0;
        foreach (var step in Directions(ortho))
        {
            for (var square = new Coord(startSquare) + step; square.IsValidSquare; square += step)
            {
                reached |= 1UL << square.SquareIndex;
                if (BitBoardUtility.ContainsSquare(blockerBitboard, square.SquareIndex)) break;
            }
        }
        return reached;
    }

    private static Coord[] Directions(bool ortho) => ortho ? BoardHelper.RookDirections : BoardHelper.BishopDirections;
}
