/*
 * Wraps one content element in paper with a tail below it. Measure adds margins, paper edge and
 * tail to the content's size, Place takes the same amounts off again, and Draw keeps the tail's
 * strip free of paper. A change to the margins must reach both Measure and Place.
 */
using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>A slip of paper with a tail, such as a price. Its pivot is at the tail, so position it where the tail should point.</summary>
public sealed class Bubble : Element
{
    private const float Side = 18;
    private const float Ends = 12;
    private const float Edge = 3;
    private const float TailWidth = 34;
    private const float TailHeight = 16;

    public Bubble(Element content, string? name = null) : base(name)
    {
        Add(content);
        Pivot = Anchor.Bottom;
    }

    protected internal override SKRect DrawBounds => Game.Theme["paper"].Covers(Box);

    protected override Vector2 Measure(float? width)
    {
        var inside = Elements.First().PreferredSize(width - 2 * Side);
        return inside + new Vector2(2 * Side, 2 * Ends + Edge + TailHeight);
    }

    protected override void Place()
    {
        var room = Size - new Vector2(2 * Side, 2 * Ends + Edge + TailHeight);
        Elements.First().Arrange(SKRect.Create(Side, Ends, room.X, room.Y));
    }

    protected internal override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        var theme = Game.Theme;
        var paper = box with { Bottom = box.Bottom - TailHeight };
        theme["paper"].Draw(canvas, paper, opacity);
        // Starts 4 units above the paper's lower edge and is drawn after it, so the tail covers
        // that edge and leaves no seam.
        theme["paper-tail"].Draw(canvas, SKRect.Create(box.MidX - TailWidth / 2, paper.Bottom - Edge - 1, TailWidth, TailHeight), opacity);
    }
}
