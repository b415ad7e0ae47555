using System.Text;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Text broken into lines that fit a width, measured and ready to be drawn.</summary>
internal sealed class TextBlock
{
    /// <summary>From one line to the next, in sizes of the letters.</summary>
    private const float LineHeight = 1.25f;

    private readonly List<Line> lines = [];
    private readonly SKPaint paint = new() { IsAntialias = true, StrokeJoin = SKStrokeJoin.Round };

    /// <summary>From which side it is read, if some of its letters are read from the right.</summary>
    private readonly TextDirection textDirection;

    private TextBlock(TextDirection textDirection) => this.textDirection = textDirection;

    /// <summary>Whether it begins at the right.</summary>
    public bool IsFromRight => textDirection == TextDirection.RightToLeft;

    public int LineCount => lines.Count;

    public float Width { get; private set; }

    public float Height { get; private set; }

    /// <summary>Lays out stretches of text; without a width, only line breaks begin new lines.</summary>
    /// <param name="stretches">What it says, and how.</param>
    /// <param name="width">The most that a line may take.</param>
    /// <param name="isEven">Whether its lines become about as long as each other, so that no word stands alone on the last one.</param>
    public static TextBlock Lay(IEnumerable<(string Text, TextStyle Style)> stretches, float? width = null, bool isEven = false)
    {
        var all = stretches.ToArray();
        var textDirection = all.Any(one => BidiText.IsNeeded(one.Text)) ? BidiText.Of(string.Concat(all.Select(one => one.Text))) : TextDirection.Neutral;
        Piece[] words = [.. Words(all, textDirection != TextDirection.Neutral)];
        var block = Break(words, width, textDirection);
        if (!isEven || block.LineCount < 2) return block;
        // The narrowest one that needs no line more.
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

    /// <summary>How far a text reaches with the spaces at its end, for the user who writes behind it.</summary>
    public static float WidthOf(string text, TextStyle style) => text.Length == 0 ? 0 : new Piece(text, style, BidiText.IsNeeded(text)).Width;

    /// <summary>
    /// Draws it into a box: its lines to the side that is asked for, all of it in the middle of the height. In one colour, or
    /// each stretch in its own; with a width, as a line around the letters.
    /// </summary>
    public void Draw(SKCanvas canvas, SKRect box, TextAlign align, float opacity, float outline = 0, SKColor? colour = null)
    {
        if (canvas is DisplayList displayList)
        {
            Note(displayList, box, HashCode.Combine(this, align, outline, colour), opacity, outline);
            return;
        }
        paint.IsStroke = outline > 0;
        paint.StrokeWidth = outline * 2;
        var top = box.MidY - Height / 2;
        foreach (var line in lines)
        {
            // The capitals stand in the middle of their line.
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

    private void Note(DisplayList displayList, SKRect box, int look, float opacity, float outline)
    {
        // Letters reach a little beyond their lines.
        var beyond = lines[0].Size / 2 + outline;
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

    /// <summary>Words with the space behind them, which may hang over the end of a line; line breaks on their own.</summary>
    private static IEnumerable<Piece> Words(IEnumerable<(string Text, TextStyle Style)> stretches, bool isOrdered)
    {
        foreach (var (text, style) in stretches)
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
        // Scripts without spaces may break anywhere but before a closing sign.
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

        /// <summary>The space at its end takes no room.</summary>
        public void Trim()
        {
            if (Pieces.Count > 0) Width -= Pieces[^1].Space;
        }

        /// <summary>What stands in it, from left to right.</summary>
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

        /// <param name="text">The word.</param>
        /// <param name="style">How it looks.</param>
        /// <param name="isOrdered">Whether some letters around it are read from the right, so that its parts may have to change places.</param>
        public Piece(string text, TextStyle style, bool isOrdered)
        {
            Style = style;
            foreach (var (part, face, textDirection) in Split(text, style.Font, isOrdered))
            {
                using var font = new SKFont(face, style.Size)
                {
                    Subpixel = true,
                    Edging = SKFontEdging.Antialias,
                    Hinting = SKFontHinting.None,
                };
                var glyphs = font.GetGlyphs(part);
                var widths = font.GetGlyphWidths(glyphs);
                var kerning = glyphs.Length > 1 ? face.GetKerningPairAdjustments(glyphs) : [];
                var places = new SKPoint[glyphs.Length];
                var x = 0f;
                for (var i = 0; i < glyphs.Length; i++)
                {
                    places[i] = new SKPoint(x, 0);
                    x += widths[i];
                    if (i < kerning.Length) x += kerning[i] * style.Size / face.UnitsPerEm;
                }
                if (textDirection == TextDirection.RightToLeft) (glyphs, places, x) = style.Font.ShaperOf(face).Write(part, style.Size);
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

        /// <summary>How much of it is the space at its end.</summary>
        public float Space { get; }

        public float Size => Style.Size;

        public float CapHeight { get; }

        private static IEnumerable<(string, SKTypeface, TextDirection)> Split(string text, Font font, bool isOrdered)
        {
            var part = new StringBuilder();
            SKTypeface? current = null;
            var textDirection = TextDirection.Neutral;
            foreach (var rune in text.EnumerateRunes())
            {
                var face = font.For(rune);
                var next = !isOrdered || current is not null && BidiText.IsMark(rune) ? textDirection : BidiText.Of(rune);
                if (current is not null && (face != current || next != textDirection))
                {
                    yield return (part.ToString(), current, textDirection);
                    part.Clear();
                }
                (current, textDirection) = (face, next);
                part.Append(rune);
            }
            if (current is not null) yield return (part.ToString(), current, textDirection);
        }
    }

    /// <summary>Letters that are drawn in one go.</summary>
    private readonly record struct Run(SKTextBlob? Blob, float Width, SKColor Colour, TextDirection Reading, bool IsSpace);
}
