using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Text in the interface. As wide as its words until it is given a width, in which it then wraps.</summary>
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

    /// <summary>Where it is set, the letters shrink down to this size until the text fits its rectangle.</summary>
    public float SmallestSize { get => layout.SmallestSize; set => layout.SmallestSize = value; }

    /// <summary>What does not even fit in its smallest size ends with three dots: right for names, which can be as long as any, and for nothing else.</summary>
    public bool EndsInDots { get => layout.EndsInDots; set => layout.EndsInDots = value; }

    /// <summary>Whether it shows less than its text, and three dots.</summary>
    public bool IsCut
    {
        get
        {
            layout.Lay(Size.X, Size.Y);
            return layout.IsCut;
        }
    }

    /// <summary>The size of the letters as they are drawn now.</summary>
    public float UsedSize
    {
        get
        {
            layout.Lay(Size.X, Size.Y);
            return layout.UsedSize;
        }
    }

    /// <summary>The typeface; without one, that of <see cref="FontName"/>.</summary>
    public Font? Font { get => layout.Font; set => layout.Font = value; }

    /// <summary>The file of its typeface: "HollowRound-Bold", or "HollowRound-Medium" for long texts.</summary>
    public string FontName { get => layout.FontName; set => layout.FontName = value; }

    public SKColor Colour { get => layout.Colour; set => layout.Colour = value; }

    /// <summary>Reads marks such as &lt;b&gt;, &lt;size=32&gt; and &lt;color=#5a3046&gt; in the text.</summary>
    public bool IsRich { get => layout.IsRich; set => layout.IsRich = value; }

    /// <summary>Words in the middle fill all their lines alike; those at a side run on to the other.</summary>
    public TextAlign Align { get; set => layout.IsEven = (field = value) == TextAlign.Middle; } = TextAlign.Middle;

    /// <summary>A line around the letters.</summary>
    public SKColor? Outline { get; set; }

    public float OutlineWidth { get; set; } = 3;

    /// <summary>How many lines it takes as it is laid out now.</summary>
    public int LineCount => layout.Lay(Size.X, Size.Y).LineCount;

    /// <summary>How wide its text would be in one line.</summary>
    public float PreferredWidth => Measure(null).X;

    protected override Vector2 Measure(float? width)
    {
        var laid = layout.Lay(width ?? float.MaxValue);
        return new Vector2(MathF.Ceiling(laid.Width), MathF.Ceiling(laid.Height));
    }

    protected internal override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        var block = layout.Lay(box.Width, box.Height);
        if (Outline is { } edge) block.Draw(canvas, box, Align, opacity, OutlineWidth, edge);
        block.Draw(canvas, box, Align, opacity);
    }
}
