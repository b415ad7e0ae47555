using System.Text;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A typeface from assets/fonts. Characters that it lacks are drawn with Open Sans or, if that lacks them too, a system font.
/// </summary>
public sealed class Font
{
    private readonly Dictionary<int, SKTypeface> fallbacks = [];
    private readonly Dictionary<SKTypeface, TextShaper> shapers = [];
    private readonly SKFont own;
    private readonly Func<SKTypeface?> standIn;

    internal Font(string name, SKTypeface typeface, Func<SKTypeface?> standIn)
    {
        Name = name;
        Typeface = typeface;
        own = new SKFont(typeface);
        this.standIn = standIn;
    }

    public string Name { get; }

    internal SKTypeface Typeface { get; }

    /// <summary>Returns a typeface that contains the character.</summary>
    internal SKTypeface For(Rune rune)
    {
        if (own.ContainsGlyph(rune.Value) || Rune.IsControl(rune)) return Typeface;
        if (fallbacks.TryGetValue(rune.Value, out var known)) return known;
        var found = standIn() is { } other && Has(other, rune)
            ? other
            : SKFontManager.Default.MatchCharacter(null, Typeface.FontStyle, null, rune.Value) ?? Typeface;
        return fallbacks[rune.Value] = found;
    }

    /// <summary>Returns the cached text shaper of a typeface.</summary>
    internal TextShaper ShaperOf(SKTypeface typeface) => shapers.TryGetValue(typeface, out var known) ? known : shapers[typeface] = new TextShaper(typeface);

    private static bool Has(SKTypeface typeface, Rune rune)
    {
        using var font = new SKFont(typeface);
        return font.ContainsGlyph(rune.Value);
    }
}
