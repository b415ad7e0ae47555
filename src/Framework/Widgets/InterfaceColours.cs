using SkiaSharp;

namespace Pawnhollow.Framework;

/// <summary>
/// Colours of texts and layers in the user interface. Labels and dim layers without a colour of their own get theirs from the
/// <see cref="Theme"/>, which the game fills with these.
/// </summary>
public static class InterfaceColours
{
    /// <summary>Text on paper and cream.</summary>
    public static readonly SKColor Ink = new(0x5a, 0x30, 0x46);

    /// <summary>Text on wood and felt.</summary>
    public static readonly SKColor Cream = new(0xff, 0xf6, 0xe0);

    /// <summary>Error text on paper.</summary>
    public static readonly SKColor Coral = new(0xbd, 0x45, 0x40);

    /// <summary>The dim layer behind a sheet.</summary>
    public static readonly SKColor TracingPaper = new(0xff, 0xf3, 0xd8, 143);
}
