using System.Text;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A typeface that ships with the game, by the name of its file in assets/fonts. For signs that it lacks others step in:
/// Open Sans, then whatever the system has.
/// </summary>
public sealed class Font
{
    private readonly Dictionary<int, SKTypeface> strangers = [];
    private readonly Dictionary<SKTypeface, TextShaper> shapers = [];
    private readonly SKFont own;
    private readonly Func<SKTypeface?> standIn;

    internal Font(string name, SKTypeface face, Func<SKTypeface?> standIn)
    {
        Name = name;
        Face = face;
        own = new SKFont(face);
        this.standIn = standIn;
    }

    public string Name { get; }

    internal SKTypeface Face { get; }

    /// <summary>The typeface that can draw a sign.</summary>
    internal SKTypeface For(Rune rune)
    {
        if (own.ContainsGlyph(rune.Value) || Rune.IsControl(rune)) return Face;
        if (strangers.TryGetValue(rune.Value, out var known)) return known;
        var found = standIn() is { } other && Has(other, rune)
            ? other
            : SKFontManager.Default.MatchCharacter(null, Face.FontStyle, null, rune.Value) ?? Face;
        return strangers[rune.Value] = found;
    }

    /// <summary>Joins the letters of one of its typefaces.</summary>
    internal TextShaper ShaperOf(SKTypeface face) => shapers.TryGetValue(face, out var known) ? known : shapers[face] = new TextShaper(face);

    private static bool Has(SKTypeface face, Rune rune)
    {
        using var font = new SKFont(face);
        return font.ContainsGlyph(rune.Value);
    }
}
