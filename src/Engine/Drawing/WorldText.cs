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

    /// <inheritdoc cref="Label.Font"/>
    public Font? Font { get => layout.Font; set => layout.Font = value; }

    /// <inheritdoc cref="Label.UsesTextFont"/>
    public bool UsesTextFont { get => layout.UsesTextFont; set => layout.UsesTextFont = value; }

    /// <summary>The width at which lines are wrapped; 0 for no wrapping.</summary>
    public float Width { get; set; }

    public override SKRect Bounds
    {
        get
        {
            var block = Block;
            var width = Width > 0 ? Width : block.Width;
            return SKRect.Create(-width / 2, -block.Height / 2, width, block.Height);
        }
    }

    private TextBlock Block => layout.GetBlock(Width > 0 ? Width : float.MaxValue);

    protected internal override void Draw(SKCanvas canvas) => Block.Draw(canvas, Bounds, TextAlign.Middle, Opacity);
}
