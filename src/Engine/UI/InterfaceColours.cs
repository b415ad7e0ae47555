using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Text colours, and the colour of the dim layer.</summary>
public static class InterfaceColours
{
    /// <summary>Text on paper and cream.</summary>
    public static readonly SKColor Ink = new(0x5a, 0x30, 0x46);

    /// <summary>Text on wood and felt.</summary>
    public static readonly SKColor Cream = new(0xff, 0xf6, 0xe0);

    /// <summary>Error text on paper.</summary>
    public static readonly SKColor Coral = new(0xbd, 0x45, 0x40);

    public static readonly SKColor TracingPaper = new(0xff, 0xf3, 0xd8, 143);
}
