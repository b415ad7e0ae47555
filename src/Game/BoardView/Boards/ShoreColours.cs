using SkiaSharp;

namespace Pawnhollow;

/// <summary>The colours in which land ends at the water, and what the land looks like where no squares lie on it.</summary>
/// <param name="Land">The sheet with the plain land of the place, such as "beach/land#".</param>
/// <param name="Foam">Right at the land.</param>
/// <param name="Shallow">The water behind the foam.</param>
/// <param name="Surf">The water that comes and goes, furthest out.</param>
/// <param name="Ripple">A thin line in the shallow water.</param>
/// <param name="Wet">The edge of plain land, on which the water has just been.</param>
/// <param name="Flat">Plain land near the water.</param>
/// <param name="Crest">The lit edge of the dunes behind it.</param>
/// <param name="Dune">Plain land further away from the water.</param>
public sealed record ShoreColours(
    string Land, SKColor Foam, SKColor Shallow, SKColor Surf, SKColor Ripple, SKColor Wet, SKColor Flat, SKColor Crest, SKColor Dune)
{
    /// <summary>The sheet with the ripples of its water, such as "beach/water#"; null where no wind comes.</summary>
    public string? Water { get; init; }

    /// <summary>What boards throw on plain land.</summary>
    public SKColor Shadow { get; init; } = new(0x7a, 0x35, 0x30, 0x4c);

    /// <summary>What the foam throws on the land.</summary>
    public SKColor FoamShadow { get; init; } = new(0x7a, 0x35, 0x30, 0x4c);

    /// <summary>The floor in the caves and houses of the place.</summary>
    public ShoreColours? Inside { get; init; }

    /// <summary>Its ponds were not dug by hand: their shores swing in and out.</summary>
    public bool IsWild { get; init; }
}
