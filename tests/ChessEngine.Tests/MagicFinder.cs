using System.Numerics;
using Pawnhollow.ChessEngine;

namespace Pawnhollow.Tests;

/// <summary>
/// Finds the magic numbers for the moves of sliding pieces: tries random numbers with few bits until one maps no two sets of blockers
/// with different moves to the same index.
/// </summary>
internal static class MagicFinder
{
    public static ulong Find(int square, bool ortho)
    {
        var mask = MagicHelper.CreateMovementMask(square, ortho);
        ulong[] blockers = [.. MagicHelper.CreateAllBlockerBitboards(mask)];
        ulong[] answers = [.. blockers.Select(set => MagicHelper.LegalMoveBitboardFromBlockers(square, set, ortho))];
        var shift = 64 - BitOperations.PopCount(mask);

        var table = new ulong[blockers.Length];
        var random = new Random(square);
        while (true)
        {
            var candidate = Draw(random) & Draw(random) & Draw(random);
            Array.Clear(table);
            if (Fits(candidate)) return candidate;
        }

        bool Fits(ulong candidate)
        {
            for (var i = 0; i < blockers.Length; i++)
            {
                ref var place = ref table[blockers[i] * candidate >> shift];
                if (place == 0) place = answers[i];
                else if (place != answers[i]) return false;
            }
            return true;
        }
    }

    private static ulong Draw(Random random) => (ulong)random.NextInt64(long.MinValue, long.MaxValue);
}
