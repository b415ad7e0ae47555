using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>A text. As wide as its content until a width is set; then it wraps.</summary>
public sealed class Label : Element
{
    private readonly TextLayout layout;

    public Label(string text = "", float fontSize = 26, string? name = null) : base(name)
    {
        layout = new TextLayout(() => Game) { Changed = InvalidateLayout, IsEven = true };
        Text = text;
        FontSize = fontSize;
    }

    public string Text { get => layout.Text; set => layout.Text = value; }

    public float FontSize { get => layout.FontSize; set => layout.FontSize = value; }

    /// <summary>Minimum font size. If set, the text shrinks until it fits the label's bounds.</summary>
    public float SmallestSize { get => layout.SmallestSize; set => layout.SmallestSize = value; }

    /// <summary>
    /// Cuts a text that doesn't fit at the minimum size and adds an ellipsis. Only for names, because they can have any length.
    /// </summary>
    public bool UsesEllipsis { get => layout.UsesEllipsis; set => layout.UsesEllipsis = value; }

    /// <summary>Whether the text is cut with an ellipsis.</summary>
    public bool IsCut
    {
        get
        {
            layout.GetBlock(Size.X, Size.Y);
            return layout.IsCut;
        }
    }

    /// <summary>Font size after shrinking.</summary>
    public float UsedSize
    {
        get
        {
            layout.GetBlock(Size.X, Size.Y);
            return layout.UsedSize;
        }
    }

    /// <summary>The typeface; null uses the one of the theme. A localizer can set it for languages that need their own.</summary>
    public Font? Font { get => layout.Font; set => layout.Font = value; }

    /// <summary>Uses <see cref="Theme.TextFont"/> in place of <see cref="Theme.Font"/>.</summary>
    public bool UsesTextFont { get => layout.UsesTextFont; set => layout.UsesTextFont = value; }

    public SKColor Colour { get => layout.Colour; set => layout.Colour = value; }

    /// <summary>Whether the text can contain tags such as &lt;b&gt;, &lt;size=32&gt; and &lt;color=#5a3046&gt;.</summary>
    public bool IsRich { get => layout.IsRich; set => layout.IsRich = value; }

    /// <summary>Horizontal alignment. Centred text gets lines of similar length; other text fills each line.</summary>
    public TextAlign Align { get; set => layout.IsEven = (field = value) == TextAlign.Middle; } = TextAlign.Middle;

    /// <summary>Number of lines in the current layout.</summary>
    public int LineCount => layout.GetBlock(Size.X, Size.Y).LineCount;

    /// <summary>Width of the text in a single line.</summary>
    public float PreferredWidth => Measure(null).X;

    protected override Vector2 Measure(float? width)
    {
        var laid = layout.GetBlock(width ?? float.MaxValue);
        return new Vector2(MathF.Ceiling(laid.Width), MathF.Ceiling(laid.Height));
    }

    protected internal override void Draw(SKCanvas canvas, SKRect box, float opacity) =>
        layout.GetBlock(box.Width, box.Height).Draw(canvas, box, Align, opacity);
}
