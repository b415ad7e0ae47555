using SkiaSharp;

namespace Pawnhollow;

/// <summary>Colours of a shore, and of the land without cells.</summary>
/// <param name="Land">Sheet with the pictures of the open land, such as "beach/land#".</param>
/// <param name="Foam">Foam along the edge of the land.</param>
/// <param name="Shallow">Shallow water beyond the foam.</param>
/// <param name="Surf">Animated surf, furthest out.</param>
/// <param name="Ripple">Thin lines in the shallow water.</param>
/// <param name="Wet">Wet edge of the open land.</param>
/// <param name="Flat">Flat open land near the water.</param>
/// <param name="Crest">Lit edge of the dunes.</param>
/// <param name="Dune">Dunes, further away from the water.</param>
public sealed record ShoreColours(
    string Land, SKColor Foam, SKColor Shallow, SKColor Surf, SKColor Ripple, SKColor Wet, SKColor Flat, SKColor Crest, SKColor Dune)
{
    /// <summary>Sheet with the ripples on ponds, such as "beach/water#"; null for still water.</summary>
    public string? Water { get; init; }

    /// <summary>Shadow of the boards on the open land.</summary>
    public SKColor Shadow { get; init; } = new(0x7a, 0x35, 0x30, 0x4c);

    /// <summary>Shadow of the foam on the land.</summary>
    public SKColor FoamShadow { get; init; } = new(0x7a, 0x35, 0x30, 0x4c);

    /// <summary>Colours of the floor in caves and houses of this landscape.</summary>
    public ShoreColours? Inside { get; init; }

    /// <summary>Gives ponds a natural, irregular shore.</summary>
    public bool IsWild { get; init; }
}
