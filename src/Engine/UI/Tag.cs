using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Text on a paper label that fits its size to the text.</summary>
public sealed class Tag : Element
{
    /// <summary>Distance by which the text is above the centre, because the paper's lower edge is thicker.</summary>
    private const float Edge = 1.5f;

    private readonly TextLayout layout;

    /// <param name="look">Name of the background: "label" has a fixed height, "paper" grows with the text.</param>
    /// <param name="name">Object name, for code and tests; by default the text.</param>
    public Tag(string text, float fontSize = 22, string look = "label", string? name = null) : base(name ?? text)
    {
        layout = new TextLayout(() => Game) { Changed = InvalidateLayout, Text = text, FontSize = fontSize };
        Look = look;
    }

    public string Look { get; }

    public string Text { get => layout.Text; set => layout.Text = value; }

    /// <summary>Margin on both sides of the text.</summary>
    private float Side => Look == "label" ? 12 : 22;

    protected internal override SKRect DrawBounds => Ground.Covers(Box);

    private Picture Ground => Game.Theme[Look];

    protected override Vector2 Measure(float? width)
    {
        var laid = layout.GetBlock((width ?? float.MaxValue) - 2 * Side);
        var height = Look == "label" ? Ground.Box.Height : Math.Max(Ground.Box.Height, laid.Height + 24);
        return new Vector2(MathF.Ceiling(laid.Width) + 2 * Side, height);
    }

    protected internal override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        Ground.Draw(canvas, box, opacity);
        var inside = SKRect.Inflate(box, -Side, 0);
        inside.Offset(0, -Edge);
        layout.GetBlock(inside.Width).Draw(canvas, inside, TextAlign.Middle, opacity);
    }
}
