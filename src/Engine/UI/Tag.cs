using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Words on a slip of paper that is as large as they need.</summary>
public sealed class Tag : Element
{
    /// <summary>How much higher than the middle its face lies, for the edge of the paper.</summary>
    private const float Edge = 1.5f;

    private readonly TextLayout layout;

    /// <param name="text">The words.</param>
    /// <param name="fontSize">The size of the letters.</param>
    /// <param name="look">The picture of the kit: "label" keeps its height, "paper" grows.</param>
    /// <param name="name">By which code and tests find it; otherwise its words.</param>
    public Tag(string text, float fontSize = 22, string look = "label", string? name = null) : base(name ?? text)
    {
        layout = new TextLayout(() => Game) { Changed = InvalidateLayout, Text = text, FontSize = fontSize };
        Look = look;
    }

    public string Look { get; }

    public string Text { get => layout.Text; set => layout.Text = value; }

    /// <summary>The air at both sides of the words.</summary>
    private float Side => Look == "label" ? 12 : 22;

    protected internal override SKRect DrawBounds => Ground.Covers(Box);

    private Picture Ground => Game.Skin[Look];

    protected override Vector2 Measure(float? width)
    {
        var laid = layout.Lay((width ?? float.MaxValue) - 2 * Side);
        var height = Look == "label" ? Ground.Box.Height : Math.Max(Ground.Box.Height, laid.Height + 24);
        return new Vector2(MathF.Ceiling(laid.Width) + 2 * Side, height);
    }

    protected internal override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        Ground.Draw(canvas, box, opacity);
        var inside = SKRect.Inflate(box, -Side, 0);
        inside.Offset(0, -Edge);
        layout.Lay(inside.Width).Draw(canvas, inside, TextAlign.Middle, opacity);
    }
}
