using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>A speech bubble or price tag with a tail. Its pivot is at the tail, so position it where the tail should point.</summary>
public sealed class Bubble : Element
{
    private const float Side = 18;
    private const float Ends = 12;
    private const float Edge = 3;

    /// <param name="content">The content.</param>
    /// <param name="isSpeech">Whether the tail points diagonally, as from a mouth, instead of straight down.</param>
    /// <param name="name">Object name, for code and tests.</param>
    public Bubble(Element content, bool isSpeech = false, string? name = null) : base(name)
    {
        IsSpeech = isSpeech;
        Add(content);
        Pivot = new Vector2(isSpeech ? 0 : 0.5f, 0);
    }

    public Bubble(string text, bool isSpeech = true) : this(new Label(text, 32), isSpeech, text)
    {
    }

    public bool IsSpeech { get; }

    protected internal override SKRect DrawBounds => Game.Theme["paper"].Covers(Box);

    private Vector2 Tail => IsSpeech ? new Vector2(43, 28) : new Vector2(34, 16);

    protected override Vector2 Measure(float? width)
    {
        var inside = Elements.First().PreferredSize(width - 2 * Side);
        return inside + new Vector2(2 * Side, 2 * Ends + Edge + Tail.Y);
    }

    protected override void Place()
    {
        var room = Size - new Vector2(2 * Side, 2 * Ends + Edge + Tail.Y);
        Elements.First().Arrange(SKRect.Create(Side, Ends, room.X, room.Y));
    }

    protected internal override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        var theme = Game.Theme;
        var paper = box with { Bottom = box.Bottom - Tail.Y };
        theme["paper"].Draw(canvas, paper, opacity);
        var left = IsSpeech ? box.Left + 20 : box.MidX - Tail.X / 2;
        theme[IsSpeech ? "paper-tail-side" : "paper-tail"]
            .Draw(canvas, SKRect.Create(left, paper.Bottom - Edge - 1, Tail.X, Tail.Y), opacity);
    }
}
