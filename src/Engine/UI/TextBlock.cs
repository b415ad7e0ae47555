using System.Text;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Text broken into lines for a width, measured and ready to draw.</summary>
internal sealed class TextBlock
{
    /// <summary>Line height as a multiple of the font size.</summary>
    private const float LineHeight = 1.25f;

    private readonly List<Line> lines = [];
    private readonly SKPaint paint = new() { IsAntialias = true };

    /// <summary>Reading direction of the text; neutral if no letter is read from right to left.</summary>
    private readonly TextDirection textDirection;

    private TextBlock(TextDirection textDirection) => this.textDirection = textDirection;

    /// <summary>Whether the text is read from right to left.</summary>
    public bool IsFromRight => textDirection == TextDirection.RightToLeft;

    public int LineCount => lines.Count;

    public float Width { get; private set; }

    public float Height { get; private set; }

    /// <summary>Lays out runs of text. Without a width, only line breaks start new lines.</summary>
    /// <param name="runs">The texts with their styles.</param>
    /// <param name="width">Maximum width of a line.</param>
    /// <param name="isEven">Whether to balance the lines, so that no single word stands on the last one.</param>
    public static TextBlock Create(IEnumerable<(string Text, TextStyle Style)> runs, float? width = null, bool isEven = false)
    {
        var all = runs.ToArray();
        var textDirection = all.Any(one => BidiText.IsNeeded(one.Text)) ? BidiText.Of(string.Concat(all.Select(one => one.Text))) : TextDirection.Neutral;
        Piece[] words = [.. Words(all, textDirection != TextDirection.Neutral)];
        var block = Break(words, width, textDirection);
        if (!isEven || block.LineCount < 2) return block;
        // Binary search for the smallest width that needs no additional line.
        for (var (low, high) = (0f, block.Width); high - low > 4;)
        {
            var middle = (low + high) / 2;
            var narrower = Break(words, middle, textDirection);
            if (narrower.LineCount > block.LineCount) low = middle;
            else (block, high) = (narrower, middle);
        }
        return block;
    }

    private static TextBlock Break(Piece[] words, float? width, TextDirection textDirection)
    {
        var block = new TextBlock(textDirection);
        var line = new Line();
        foreach (var word in words)
        {
            if (word.IsBreak)
            {
                block.End(line, word.Size);
                line = new Line();
                continue;
            }
            if (width is { } limit && line.Pieces.Count > 0 && line.Width + word.Width > limit + 0.01f)
            {
                block.End(line, word.Size);
                line = new Line();
            }
            line.Add(word);
        }
        block.End(line, line.Size);
        return block;
    }

    /// <summary>Returns the width including trailing spaces, which the caret of a text field needs.</summary>
    public static float WidthOf(string text, TextStyle style) => text.Length == 0 ? 0 : new Piece(text, style, BidiText.IsNeeded(text)).Width;

    /// <summary>
    /// Draws the text into a box, aligned horizontally and centred vertically. <paramref name="colour"/> replaces the colours of the styles.
    /// </summary>
    public void Draw(SKCanvas canvas, SKRect box, TextAlign align, float opacity, SKColor? colour = null)
    {
        if (canvas is DisplayList displayList)
        {
            Record(displayList, box, HashCode.Combine(this, align, colour), opacity);
            return;
        }
        var top = box.MidY - Height / 2;
        foreach (var line in lines)
        {
            // Centre the capital letters in the line.
            var baseline = top + line.Size * LineHeight / 2 + line.CapHeight / 2;
            var x = align switch
            {
                TextAlign.Left => box.Left,
                TextAlign.Right => box.Right - line.Width,
                _ => box.MidX - line.Width / 2,
            };
            foreach (var run in line.Order(textDirection))
            {
                paint.Color = Fade(colour ?? run.Colour, opacity);
                if (run.Blob is { } blob) canvas.DrawText(blob, x, baseline, paint);
                x += run.Width;
            }
            top += line.Size * LineHeight;
        }
    }

    private void Record(DisplayList displayList, SKRect box, int look, float opacity)
    {
        // Letters can extend beyond their line.
        var beyond = lines[0].Size / 2;
        var middle = new SKPoint(box.MidX, box.MidY);
        displayList.Record(SKRect.Union(SKRect.Inflate(box, beyond, 0),
            new SKRect(middle.X - Width / 2 - beyond, middle.Y - Height / 2 - beyond, middle.X + Width / 2 + beyond, middle.Y + Height / 2 + beyond)),
            HashCode.Combine(look, box), opacity);
    }

    private static SKColor Fade(SKColor colour, float opacity) => colour.WithAlpha((byte)Math.Clamp(colour.Alpha * opacity + 0.5f, 0, 255));

    private void End(Line line, float emptySize)
    {
        line.Trim();
        if (line.Pieces.Count == 0) line.Size = emptySize;
        lines.Add(line);
        Width = Math.Max(Width, line.Width);
        Height += line.Size * LineHeight;
    }

    /// <summary>Splits the text into words with their trailing space, which may extend beyond the line, and separate line breaks.</summary>
    private static IEnumerable<Piece> Words(IEnumerable<(string Text, TextStyle Style)> runs, bool isOrdered)
    {
        foreach (var (text, style) in runs)
        {
            var start = 0;
            for (var i = 0; i < text.Length; i++)
            {
                if (text[i] == '\n')
                {
                    if (i > start) yield return new Piece(text[start..i], style, isOrdered);
                    yield return new Piece(style);
                    start = i + 1;
                }
                else if (MayBreakAfter(text, i))
                {
                    yield return new Piece(text[start..(i + 1)], style, isOrdered);
                    start = i + 1;
                }
            }
            if (start < text.Length) yield return new Piece(text[start..], style, isOrdered);
        }
    }

    private static bool MayBreakAfter(string text, int at)
    {
        if (at == text.Length - 1 || char.IsHighSurrogate(text[at])) return false;
        if (text[at] == ' ') return text[at + 1] != ' ';
        if (text[at] == '-') return char.IsLetter(text[at + 1]);
        // Scripts without spaces, such as Chinese, can break anywhere except before closing punctuation.
        return text[at] >= 0x2e80 && text[at + 1] >= 0x2e80 && !"、。，．！？）」』】ー".Contains(text[at + 1]);
    }

    private sealed class Line
    {
        private List<Run>? ordered;

        public List<Piece> Pieces { get; } = [];

        public float Width { get; private set; }

        public float Size { get; set; }

        public float CapHeight { get; private set; }

        public void Add(Piece piece)
        {
            Pieces.Add(piece);
            Width += piece.Width;
            Size = Math.Max(Size, piece.Size);
            CapHeight = Math.Max(CapHeight, piece.CapHeight);
        }

        /// <summary>Removes the trailing space from the width.</summary>
        public void Trim()
        {
            if (Pieces.Count > 0) Width -= Pieces[^1].Space;
        }

        /// <summary>Returns the runs in visual order, from left to right.</summary>
        public List<Run> Order(TextDirection textDirection)
        {
            if (ordered is not null) return ordered;
            ordered = [.. Pieces.SelectMany(piece => piece.Runs)];
            if (textDirection == TextDirection.Neutral) return ordered;
            while (ordered.Count > 0 && ordered[^1].IsSpace) ordered.RemoveAt(ordered.Count - 1);
            BidiText.Arrange(ordered, run => run.Reading, textDirection);
            return ordered;
        }
    }

    private sealed class Piece
    {
        public Piece(TextStyle style)
        {
            Style = style;
            IsBreak = true;
        }

        /// <param name="isOrdered">Whether the text contains right-to-left letters, so that parts of the word may have to be
        /// reordered.</param>
        public Piece(string text, TextStyle style, bool isOrdered)
        {
            Style = style;
            foreach (var (part, typeface, textDirection) in Split(text, style.Font, isOrdered))
            {
                using var font = new SKFont(typeface, style.Size)
                {
                    Subpixel = true,
                    Edging = SKFontEdging.Antialias,
                    Hinting = SKFontHinting.None,
                };
                var glyphs = font.GetGlyphs(part);
                var widths = font.GetGlyphWidths(glyphs);
                var kerning = glyphs.Length > 1 ? typeface.GetKerningPairAdjustments(glyphs) : [];
                var places = new SKPoint[glyphs.Length];
                var x = 0f;
                for (var i = 0; i < glyphs.Length; i++)
                {
                    places[i] = new SKPoint(x, 0);
                    x += widths[i];
                    if (i < kerning.Length) x += kerning[i] * style.Size / typeface.UnitsPerEm;
                }
                if (textDirection == TextDirection.RightToLeft) (glyphs, places, x) = style.Font.ShaperOf(typeface).Write(part, style.Size);
                using var builder = new SKTextBlobBuilder();
                builder.AddPositionedRun(glyphs, font, places);
                Runs.Add(new Run(builder.Build(), x, style.Colour, textDirection, string.IsNullOrWhiteSpace(part)));
                Width += x;
                CapHeight = Math.Max(CapHeight, font.Metrics.CapHeight);
                if (part.EndsWith(' ')) Space = widths[^1] * (part.Length - part.TrimEnd(' ').Length);
            }
        }

        public TextStyle Style { get; }

        public bool IsBreak { get; }

        public List<Run> Runs { get; } = [];

        public float Width { get; }

        /// <summary>Width of the trailing space.</summary>
        public float Space { get; }

        public float Size => Style.Size;

        public float CapHeight { get; }

        private static IEnumerable<(string, SKTypeface, TextDirection)> Split(string text, Font font, bool isOrdered)
        {
            var part = new StringBuilder();
            SKTypeface? current = null;
            var textDirection = TextDirection.Neutral;
            foreach (var character in text.EnumerateRunes())
            {
                var rune = character;
                if (font.For(ref rune) is not { } typeface) continue;
                var next = !isOrdered || current is not null && BidiText.IsMark(rune) ? textDirection : BidiText.Of(rune);
                if (current is not null && (typeface != current || next != textDirection))
                {
                    yield return (part.ToString(), current, textDirection);
                    part.Clear();
                }
                (current, textDirection) = (typeface, next);
                part.Append(rune);
            }
            if (current is not null) yield return (part.ToString(), current, textDirection);
        }
    }

    /// <summary>Letters with the same typeface, style and direction, drawn with one call.</summary>
    private readonly record struct Run(SKTextBlob? Blob, float Width, SKColor Colour, TextDirection Reading, bool IsSpace);
}
