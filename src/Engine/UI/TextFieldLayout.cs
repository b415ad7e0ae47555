using System.Globalization;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Lines of a text field's text, with the position of each character.</summary>
internal sealed class TextFieldLayout
{
    /// <summary>Line height as a multiple of the font size.</summary>
    private const float LineHeight = 1.3f;

    private readonly List<(int Start, int End, TextBlock Block)> lines = [];
    private readonly string text;
    private readonly TextStyle style;
    private readonly float width;

    /// <param name="width">Width for line breaks; infinite for a single line.</param>
    public TextFieldLayout(string text, TextStyle style, float width)
    {
        (this.text, this.style, this.width) = (text, style, width);
        var start = 0;
        while (true)
        {
            var paragraph = text.IndexOf('\n', start) is >= 0 and var found ? found : text.Length;
            while (FindBreak(start, paragraph) is var next && next < paragraph)
            {
                Add(start, next);
                start = next;
            }
            Add(start, paragraph);
            if (paragraph == text.Length) return;
            start = paragraph + 1;
        }
    }

    public int Count => lines.Count;

    public float High => style.Size * LineHeight;

    public bool Fits(string other, TextStyle look, float room) => text == other && style == look && width == room;

    /// <summary>Width of the longest line, including trailing spaces.</summary>
    public float Wide => Enumerable.Range(0, Count).Max(line => Read(line, lines[line].End));

    /// <summary>Returns the line of a character and its distance from the left end of that line.</summary>
    public (int Line, float X) PlaceOf(int at)
    {
        var line = lines.FindLastIndex(one => one.Start <= at);
        return (line, LeftOf(line, at));
    }

    /// <summary>Whether the character's line is read from right to left.</summary>
    public bool IsFromRight(int at) => lines[PlaceOf(at).Line].Block.IsFromRight;

    /// <summary>Returns the index of the character before which the caret goes for a click at <paramref name="x"/>.</summary>
    public int At(int line, float x)
    {
        line = Math.Clamp(line, 0, lines.Count - 1);
        var (at, end, block) = lines[line];
        if (block.IsFromRight) x = Read(line, end) - x;
        // The position after a wrapped line's last space belongs to the next line.
        if (end < text.Length && text[end] != '\n') end--;
        while (at < end && (Read(line, at) + Read(line, After(at))) / 2 < x) at = After(at);
        return at;
    }

    /// <summary>Returns where the character at an index ends. An emoji, such as a flag, can have many UTF-16 units.</summary>
    public int After(int at) => at + StringInfo.GetNextTextElementLength(text, at);

    /// <summary>Returns where the character before an index begins.</summary>
    public int Before(int at)
    {
        var start = 0;
        while (After(start) is var next && next < at) start = next;
        return start;
    }

    /// <summary>Returns the horizontal range of the selection in a line, or null if nothing is selected there.</summary>
    public (float From, float To)? GetSelectedRange(int line, int from, int to)
    {
        var (start, end, _) = lines[line];
        (from, to) = (Math.Max(from, start), Math.Min(to, end));
        if (from >= to) return null;
        var (one, other) = (LeftOf(line, from), LeftOf(line, to));
        return (Math.Min(one, other), Math.Max(one, other));
    }

    public void Draw(SKCanvas canvas, float left, float top, float opacity)
    {
        for (var i = 0; i < lines.Count; i++)
        {
            // Keep room for trailing spaces, which the text block does not count. In right-to-left text they are on the left.
            var block = lines[i].Block;
            var x = block.IsFromRight ? left + Read(i, lines[i].End) - block.Width : left;
            block.Draw(canvas, SKRect.Create(x, top + i * High, block.Width, High), TextAlign.Left, opacity);
        }
    }

    /// <summary>Returns the width of a line up to a character.</summary>
    private float Read(int line, int to) => TextBlock.WidthOf(text[lines[line].Start..to], style);

    private float LeftOf(int line, int at) => lines[line].Block.IsFromRight ? Read(line, lines[line].End) - Read(line, at) : Read(line, at);

    private void Add(int start, int end) => lines.Add((start, end, TextBlock.Create([(text[start..end], style)])));

    /// <summary>
    /// Returns the index after the last word that fits into the line. A word longer than the line is broken after its last character that
    /// fits.
    /// </summary>
    private int FindBreak(int start, int end)
    {
        if (width == float.PositiveInfinity) return end;
        var last = start;
        while (last < end)
        {
            var space = text.IndexOf(' ', last, end - last) is >= 0 and var found ? found : end;
            if (TextBlock.WidthOf(text[start..space], style) > width) break;
            last = Math.Min(space + 1, end);
        }
        if (last > start || last == end) return last;
        last = After(start);
        while (last < end && TextBlock.WidthOf(text[start..After(last)], style) <= width) last = After(last);
        return last;
    }
}
