using System.Numerics;

namespace Pawnhollow.ChessEngine;

/// <summary>
/// Magic bitboards: finds the squares attacked by a rook or bishop with one table lookup. The index comes from the blockers on its lines,
/// multiplied by a magic number for the square.
/// </summary>
internal static class Magic
{
    private static readonly Slider[] Rooks = Build(PrecomputedMagics.Rooks, ortho: true);
    private static readonly Slider[] Bishops = Build(PrecomputedMagics.Bishops, ortho: false);

    /// <summary>Returns the attacked squares: up to and including the first piece of either colour in each direction.</summary>
    public static ulong GetRookAttacks(int square, ulong blockers) => Rooks[square].Attacks(blockers);

    /// <inheritdoc cref="GetRookAttacks"/>
    public static ulong GetBishopAttacks(int square, ulong blockers) => Bishops[square].Attacks(blockers);

    private static Slider[] Build(ReadOnlySpan<ulong> multipliers, bool ortho)
    {
        var sliders = new Slider[64];
        for (var square = 0; square < 64; square++)
        {
            var mask = MagicHelper.CreateMovementMask(square, ortho);
            var bits = BitOperations.PopCount(mask);
            var slider = new Slider(mask, multipliers[square], 64 - bits, new ulong[1 << bits]);
            foreach (var blockers in MagicHelper.CreateAllBlockerBitboards(mask))
                slider.Table[slider.GetIndex(blockers)] = MagicHelper.LegalMoveBitboardFromBlockers(square, blockers, ortho);
            sliders[square] = slider;
        }
        return sliders;
    }

    private readonly record struct Slider(ulong Mask, ulong Multiplier, int Shift, ulong[] Table)
    {
        public ulong Attacks(ulong blockers) => Table[GetIndex(blockers)];

        public int GetIndex(ulong blockers) => (int)((blockers & Mask) * Multiplier >> Shift);
    }
}
