using System.Numerics;

namespace Pawnhollow.ChessEngine;

/// <summary>
/// Tells at once where a rook or bishop can go. The blockers on its ways, multiplied by a number found for the square, give the place of
/// the answer in a table.
/// </summary>
internal static class Magic
{
    private static readonly Slider[] Rooks = Build(PrecomputedMagics.Rooks, ortho: true);
    private static readonly Slider[] Bishops = Build(PrecomputedMagics.Bishops, ortho: false);

    /// <summary>The squares that a rook attacks: up to the first piece in each direction, friend or foe, and with it.</summary>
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
                slider.Table[slider.Place(blockers)] = MagicHelper.LegalMoveBitboardFromBlockers(square, blockers, ortho);
            sliders[square] = slider;
        }
        return sliders;
    }

    private readonly record struct Slider(ulong Mask, ulong Multiplier, int Shift, ulong[] Table)
    {
        public ulong Attacks(ulong blockers) => Table[Place(blockers)];

        public int Place(ulong blockers) => (int)((blockers & Mask) * Multiplier >> Shift);
    }
}
