using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Text in the interface. As wide as its words until it is given a width, in which it then wraps.</summary>
public sealed class Label : Element
{
    private TextBlock? block;
    private float laidFor;

    public Label(string text = "", float fontSize = 26, string? name = null) : base(name)
    {
        Text = text;
        FontSize = fontSize;
    }

    public string Text { get; set => Set(ref field, value); } = "";

    public float FontSize { get; set => Set(ref field, value); }

    /// <summary>The file of its typeface; "HollowRound-Medium" for long texts.</summary>
    public string FontName { get; set => Set(ref field, value); } = "HollowRound-Bold";

    public SKColor Colour { get; set => Set(ref field, value); } = InterfaceColours.Ink;

    public TextAlign Align { get; set; } = TextAlign.Middle;

    /// <summary>How many lines it takes as it is laid out now.</summary>
    public int LineCount => Lay(Size.X).LineCount;

    protected override Vector2 Measure(float? width)
    {
        var laid = Lay(width);
        return new Vector2(MathF.Ceiling(laid.Width), MathF.Ceiling(laid.Height));
    }

    protected internal override void Draw(SKCanvas canvas, SKRect box, float opacity) => Lay(box.Width).Draw(canvas, box, Align, opacity);

    private TextBlock Lay(float? width)
    {
        var wanted = width ?? float.MaxValue;
        // Text that fits into its own width needs no second look.
        if (block is not null && (laidFor == wanted || laidFor == float.MaxValue && MathF.Ceiling(block.Width) <= wanted)) return block;
        laidFor = wanted;
        return block = TextBlock.Lay([(Text, new TextStyle(Game.Content.Get<Font>(FontName), FontSize, Colour))], width);
    }

    private void Set<T>(ref T field, T value)
    {
        if (Equals(field, value)) return;
        field = value;
        block = null;
        Refit();
    }
}
