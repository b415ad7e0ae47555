/*
 * Splits a text with tags into runs, paired with the style that holds for them. Read walks through
 * the tags that the regex finds, asks Change for the style an opening tag leads to, and keeps the
 * earlier styles on a stack so that a closing tag can restore them.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Parses tags for size, weight and colour: "&lt;size=32&gt;&lt;b&gt;RED&lt;/b&gt;&lt;/size&gt;", "&lt;color=#5a3046&gt;". Unknown tags
/// remain as text.
/// </summary>
internal static partial class RichText
{
    public static IEnumerable<(string Text, TextStyle Style)> Read(string text, TextStyle style, Func<Font, Font> bolder)
    {
        var open = new Stack<(string Mark, TextStyle Before)>();
        var start = 0;
        foreach (Match mark in Mark().Matches(text))
        {
            var name = mark.Groups["name"].Value.ToLowerInvariant();
            var value = mark.Groups["value"].Value;
            TextStyle? next = null;
            if (mark.Groups["end"].Length > 0)
            {
                // Only the innermost open tag can be closed: after b and then size are opened, a
                // closing b doesn't match the top and stays as text.
                if (open.TryPeek(out var last) && last.Mark == name) next = open.Pop().Before;
            }
            else if (Change(style, name, value, bolder) is { } changed)
            {
                open.Push((name, style));
                next = changed;
            }
            // Leaves start where it is, so the ignored tag becomes part of the next run.
            if (next is null) continue;
            if (mark.Index > start) yield return (text[start..mark.Index], style);
            start = mark.Index + mark.Length;
            style = next.Value;
        }
        if (start < text.Length) yield return (text[start..], style);
    }

    private static TextStyle? Change(TextStyle style, string name, string value, Func<Font, Font> bolder)
    {
        switch (name)
        {
            case "b" when value.Length == 0:
                return style with { Font = bolder(style.Font) };
            case "color" when SKColor.TryParse(value, out var colour):
                return style with { Colour = colour };
            case "size" when float.TryParse(value.TrimEnd('%'), NumberStyles.Float, CultureInfo.InvariantCulture, out var size) && size > 0:
                // A percentage refers to the style around the tag: 50% inside size 32 gives 16.
                return style with { Size = value.EndsWith('%') ? style.Size * size / 100 : size };
            default:
                return null;
        }
    }

    [GeneratedRegex("<(?<end>/?)(?<name>b|size|color)(=(?<value>[^<>]*))?>", RegexOptions.IgnoreCase)]
    private static partial Regex Mark();
}
