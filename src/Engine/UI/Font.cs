using System.Globalization;
using System.Text;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A typeface from assets/fonts. Characters that it lacks are drawn with Open Sans or, if that lacks them too, a system font.
/// </summary>
public sealed class Font
{
    /// <summary>Drawn in place of an emoji for which this computer has no typeface.</summary>
    private static readonly Rune Substitute = new('★');

    /// <summary>Typefaces of the characters that this one lacks. Null if no typeface on this computer has the character.</summary>
    private readonly Dictionary<int, SKTypeface?> fallbacks = [];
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

    /// <summary>
    /// Returns a typeface that contains the character. If this computer has none, as for emoji on some Linux systems, replaces the character
    /// by a star instead of an empty box, or returns null if it only modifies the character before it and can be left out.
    /// </summary>
    internal SKTypeface? For(ref Rune rune)
    {
        if (Find(rune) is { } found) return found;
        if (IsModifier(rune)) return null;
        rune = Substitute;
        return Find(rune) ?? Typeface;
    }

    /// <summary>Returns the cached text shaper of a typeface.</summary>
    internal TextShaper ShaperOf(SKTypeface typeface) => shapers.TryGetValue(typeface, out var known) ? known : shapers[typeface] = new TextShaper(typeface);

    private SKTypeface? Find(Rune rune)
    {
        if (own.ContainsGlyph(rune.Value) || Rune.IsControl(rune)) return Typeface;
        if (fallbacks.TryGetValue(rune.Value, out var known)) return known;
        return fallbacks[rune.Value] = standIn() is { } other && Has(other, rune)
            ? other
            : SKFontManager.Default.MatchCharacter(null, Typeface.FontStyle, null, rune.Value);
    }

    /// <summary>Whether the character only changes the one before it, such as the skin colour of an emoji.</summary>
    private static bool IsModifier(Rune rune) => Rune.GetUnicodeCategory(rune)
        is UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark or UnicodeCategory.ModifierSymbol or UnicodeCategory.Format;

    private static bool Has(SKTypeface typeface, Rune rune)
    {
        using var font = new SKFont(typeface);
        return font.ContainsGlyph(rune.Value);
    }
}
