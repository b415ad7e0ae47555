using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// A slip of paper with a tail that points at whom it belongs to: a price over a door, a word of the king. Hang it up with
/// its tail's tip in place.
/// </summary>
public sealed class Bubble : Element
{
    private const float Side = 18;
    private const float Ends = 12;
    private const float Edge = 3;

    /// <param name="content">What stands on it.</param>
    /// <param name="isSpeech">The tail points down to the side, as from a mouth, and not straight down.</param>
    /// <param name="name">By which code and tests find it.</param>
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

    protected internal override SKRect DrawBounds => Game.Skin["paper"].Covers(Box);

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
        var uiSkin = Game.Skin;
        var paper = box with { Bottom = box.Bottom - Tail.Y };
        uiSkin["paper"].Draw(canvas, paper, opacity);
        var left = IsSpeech ? box.Left + 20 : box.MidX - Tail.X / 2;
        uiSkin[IsSpeech ? "paper-tail-side" : "paper-tail"]
            .Draw(canvas, SKRect.Create(left, paper.Bottom - Edge - 1, Tail.X, Tail.Y), opacity);
    }
}
