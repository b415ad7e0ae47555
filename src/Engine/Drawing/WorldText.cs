using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Text in the world, centred on its object. Sizes are in drawing units, 80 to a world unit.</summary>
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

    /// <summary>The typeface; null uses the one of the theme.</summary>
    public Font? Font { get => layout.Font; set => layout.Font = value; }

    /// <inheritdoc cref="Label.UsesTextFont"/>
    public bool UsesTextFont { get => layout.UsesTextFont; set => layout.UsesTextFont = value; }

    public SKColor Colour { get => layout.Colour; set => layout.Colour = value; }

    /// <summary>Interprets tags such as &lt;b&gt;, &lt;size=32&gt; and &lt;color=#5a3046&gt; in the text.</summary>
    public bool IsRich { get => layout.IsRich; set => layout.IsRich = value; }

    /// <summary>The width at which lines are wrapped; 0 for no wrapping.</summary>
    public float Width { get; set; }

    public TextAlign Align { get; set; } = TextAlign.Middle;

    /// <summary>Colour of the outline around the letters; null for none.</summary>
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

    private TextBlock Block => layout.GetBlock(Width > 0 ? Width : float.MaxValue);

    protected internal override void Draw(SKCanvas canvas)
    {
        var block = Block;
        var width = Width > 0 ? Width : block.Width;
        var box = SKRect.Create(-width / 2, -block.Height / 2, width, block.Height);
        if (Outline is { } edge) block.Draw(canvas, box, Align, Opacity, OutlineWidth, edge);
        block.Draw(canvas, box, Align, Opacity);
    }
}
