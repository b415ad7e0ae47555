namespace Pawnhollow.ChessEngine;

/// <summary>Calculates the attacks of rooks and bishops square by square, to fill the lookup tables of <see cref="Magic"/>.</summary>
internal static class MagicHelper
{
    /// <summary>
    /// Returns the squares where a piece would block the slider. The last square in each direction is left out: nothing lies behind it.
    /// </summary>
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

    /// <summary>Returns every combination of blockers on the squares of a mask.</summary>
    public static IEnumerable<ulong> CreateAllBlockerBitboards(ulong movementMask)
    {
        ulong blockers = 0;
        do
        {
            yield return blockers;
            // Enumerates all subsets of the mask. The subtraction fills the bits outside the mask, so that a carry skips them.
            blockers = (blockers - movementMask) & movementMask;
        }
        while (blockers != 0);
    }

    /// <summary>Returns the squares that a slider reaches, up to and including the first blocker in each direction.</summary>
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
