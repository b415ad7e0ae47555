using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>The sign and the words on a button.</summary>
internal sealed class ButtonContent(Func<Game> game, Action changed)
{
    /// <summary>The air that is left at either side of long words.</summary>
    public const float MinSide = 18;

    /// <summary>How far a button sinks, in units of its drawing.</summary>
    private const float Depth = 5;

    /// <summary>The face lies so much higher than the middle of the button, for the lip below.</summary>
    private const float Lip = 3.5f;

    private const float SignSize = 48;

    /// <summary>How high a sign is beside words, and how far it keeps from them.</summary>
    private const float SmallSignSize = 40;
    private const float Between = 12;

    private readonly TextLayout words = new(game) { Changed = changed, FontSize = 30 };

    public string? Icon
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            changed();
        }
    }

    public string? Text { get => words.Text; set => words.Text = value ?? ""; }

    public float FontSize { get => words.FontSize; set => words.FontSize = value; }

    private float Sign => words.Text.Length == 0 ? SignSize : SmallSignSize;

    /// <summary>The room that it needs from side to side.</summary>
    public float Width
    {
        get
        {
            var text = words.Text.Length == 0 ? 0 : MathF.Ceiling(words.Lay().Width);
            return text + (Icon is null ? 0 : Sign) + (text > 0 && Icon is not null ? Between : 0);
        }
    }

    /// <param name="canvas">Where to draw.</param>
    /// <param name="box">The whole button.</param>
    /// <param name="size">How much larger than drawn the button is.</param>
    /// <param name="sunk">How far it has been pushed in, from 0 to 1.</param>
    /// <param name="isInk">Dark, to stand on gold and paper.</param>
    /// <param name="opacity">From 0, unseen, to 1.</param>
    public void Draw(SKCanvas canvas, SKRect box, float size, float sunk, bool isInk, float opacity)
    {
        canvas.Translate(box.MidX, box.MidY + (Depth * sunk - Lip) * size);
        var width = Width;
        // Long words on a button that can't grow become smaller.
        canvas.Scale(words.Text.Length == 0 ? size : Math.Min(size, (box.Width - 2 * MinSide * size) / width));
        var left = -width / 2;
        if (Icon is not null)
        {
            var sign = game().Skin.Sign(Icon, isInk);
            sign.Draw(canvas, SKRect.Create(left, -Sign / 2, Sign, Sign).AspectFit(sign.Box.Size), opacity);
            left += Sign + Between;
        }
        if (words.Text.Length == 0) return;
        var colour = isInk ? InterfaceColours.Ink : InterfaceColours.Cream;
        words.Lay().Draw(canvas, new SKRect(left, -SignSize / 2, width / 2, SignSize / 2), TextAlign.Left, opacity, colour: colour);
    }
}
