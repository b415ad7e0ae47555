using System.Globalization;
using System.Text;

namespace Pawnhollow.Engine;

/// <summary>
/// Reorders the parts of a line that contains right-to-left text, such as Hebrew or Arabic names. The first letter determines the direction
/// of the whole line.
/// </summary>
internal static class BidiText
{
    /// <summary>First Unicode character that can be read from right to left.</summary>
    private const char First = '\u0590';

    /// <summary>Whether the text contains right-to-left letters.</summary>
    public static bool IsNeeded(string text)
    {
        if (text.AsSpan().IndexOfAnyInRange(First, char.MaxValue) < 0) return false;
        foreach (var rune in text.EnumerateRunes())
        {
            if (Of(rune) == TextDirection.RightToLeft) return true;
        }
        return false;
    }

    /// <summary>Returns the reading direction of a text: that of its first letter.</summary>
    public static TextDirection Of(string text)
    {
        foreach (var rune in text.EnumerateRunes())
        {
            if (Rune.IsLetter(rune)) return Of(rune);
        }
        return TextDirection.LeftToRight;
    }

    public static TextDirection Of(Rune rune) => rune.Value switch
    {
        // Arabic digits are read from left to right.
        >= 0x660 and <= 0x669 or >= 0x6f0 and <= 0x6f9 => TextDirection.LeftToRight,
        >= First and < 0x900 or >= 0xfb1d and < 0xfe00 or >= 0xfe70 and < 0xfeff or >= 0x10800 and < 0x11000 or >= 0x1e800 and < 0x1f000 =>
            TextDirection.RightToLeft,
        _ => Rune.IsLetterOrDigit(rune) ? TextDirection.LeftToRight : TextDirection.Neutral,
    };

    /// <summary>Whether the character combines with the letter before it, such as an accent.</summary>
    public static bool IsMark(Rune rune) => Rune.GetUnicodeCategory(rune) is UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark;

    /// <summary>Reorders the parts of a line from reading order to visual order, left to right.</summary>
    public static void Arrange<T>(List<T> parts, Func<T, TextDirection> readingOf, TextDirection whole)
    {
        var readings = parts.ConvertAll(part => readingOf(part));
        for (var i = 0; i < readings.Count; i++)
        {
            if (readings[i] != TextDirection.Neutral) continue;
            var next = readings.FindIndex(i, one => one != TextDirection.Neutral);
            readings[i] = next >= 0 && i > 0 && readings[i - 1] == readings[next] ? readings[next] : whole;
        }
        for (var (start, end) = (0, 0); start < parts.Count; start = end)
        {
            end = readings.FindIndex(start, one => one != readings[start]) is >= 0 and var found ? found : parts.Count;
            if (readings[start] != whole) parts.Reverse(start, end - start);
        }
        if (whole == TextDirection.RightToLeft) parts.Reverse();
    }
}
