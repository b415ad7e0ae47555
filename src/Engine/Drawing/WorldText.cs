using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Text in the world, around the place of its object. Its measures are those of the drawings, 80 to a unit.</summary>
public sealed class WorldText : Visual
{
    private readonly TextLayout layout;

    public WorldText(string text = "", float fontSize = 32)
    {
        layout = new TextLayout(() => Game);
        Text = text;
        FontSize = fontSize;
    }

    public string Text { get => layout.Text; set => layout.Text = value; }

    public float FontSize { get => layout.FontSize; set => layout.FontSize = value; }

    /// <summary>The typeface; without one, that of <see cref="FontName"/>.</summary>
    public Font? Font { get => layout.Font; set => layout.Font = value; }

    public string FontName { get => layout.FontName; set => layout.FontName = value; }

    public SKColor Colour { get => layout.Colour; set => layout.Colour = value; }

    /// <summary>Reads marks such as &lt;b&gt;, &lt;size=32&gt; and &lt;color=#5a3046&gt; in the text.</summary>
    public bool IsRich { get => layout.IsRich; set => layout.IsRich = value; }

    /// <summary>Where it wraps; 0 for never.</summary>
    public float Width { get; set; }

    public TextAlign Align { get; set; } = TextAlign.Middle;

    /// <summary>A line around the letters.</summary>
    public SKColor? Outline { get; set; }

    public float OutlineWidth { get; set; } = 3;

    public override SKRect Bounds
    {
        get
        {
            var block = Block;
            var width = Width > 0 ? Width : block.Width;
            var bounds = SKRect.Create(-width / 2, -block.Height / 2, width, block.Height);
            if (Outline is not null) bounds.Inflate(OutlineWidth, OutlineWidth);
            return bounds;
        }
    }

    private TextBlock Block => layout.Lay(Width > 0 ? Width : float.MaxValue);

    protected internal override void Draw(SKCanvas canvas)
    {
        var block = Block;
        var width = Width > 0 ? Width : block.Width;
        var box = SKRect.Create(-width / 2, -block.Height / 2, width, block.Height);
        if (Outline is { } edge) block.Draw(canvas, box, Align, Opacity, OutlineWidth, edge);
        block.Draw(canvas, box, Align, Opacity);
    }
}
