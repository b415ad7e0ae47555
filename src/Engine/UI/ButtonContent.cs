using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Icon and text of a button.</summary>
internal sealed class ButtonContent(Func<Game> game, Action changed)
{
    /// <summary>Minimum margin on both sides of a long text.</summary>
    public const float MinSide = 18;

    /// <summary>Distance by which a pressed button moves down, in units of its drawing.</summary>
    private const float Depth = 5;

    /// <summary>Distance by which icon and text are above the button's centre, because its lower edge is thicker.</summary>
    private const float Lip = 3.5f;

    private const float IconSize = 48;

    /// <summary>Icon size beside a text.</summary>
    private const float SmallIconSize = 40;
    /// <summary>Gap between icon and text.</summary>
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

    /// <summary>Maximum width of the text; null for any. A longer text ends in dots.</summary>
    public float? MaxTextWidth
    {
        get;
        set
        {
            field = value;
            // Without a smaller font size, the text is cut at once instead of shrunk.
            (words.SmallestSize, words.UsesEllipsis) = (value is null ? 0 : FontSize, value is not null);
        }
    }

    private float Sign => words.Text.Length == 0 ? IconSize : SmallIconSize;

    /// <summary>Width of icon and text together.</summary>
    public float Width
    {
        get
        {
            var text = words.Text.Length == 0 ? 0 : MathF.Ceiling(Lay().Width);
            return text + (Icon is null ? 0 : Sign) + (text > 0 && Icon is not null ? Between : 0);
        }
    }

    /// <param name="box">Bounds of the button.</param>
    /// <param name="size">Scale of the button relative to its drawing.</param>
    /// <param name="sunk">Progress of the press animation, 0 to 1.</param>
    /// <param name="isInk">Whether to use the dark colour, for gold and paper backgrounds.</param>
    /// <param name="opacity">Opacity, 0 to 1.</param>
    public void Draw(SKCanvas canvas, SKRect box, float size, float sunk, bool isInk, float opacity)
    {
        canvas.Translate(box.MidX, box.MidY + (Depth * sunk - Lip) * size);
        var width = Width;
        // Shrink text that is too long for a button of fixed size.
        canvas.Scale(words.Text.Length == 0 ? size : Math.Min(size, (box.Width - 2 * MinSide * size) / width));
        var left = -width / 2;
        if (Icon is not null)
        {
            var sign = game().Theme.GetIcon(Icon, isInk);
            sign.Draw(canvas, SKRect.Create(left, -Sign / 2, Sign, Sign).AspectFit(sign.Box.Size), opacity);
            left += Sign + Between;
        }
        if (words.Text.Length == 0) return;
        var colour = isInk ? game().Theme.DarkTextColour : game().Theme.LightTextColour;
        Lay().Draw(canvas, new SKRect(left, -IconSize / 2, width / 2, IconSize / 2), TextAlign.Left, opacity, colour: colour);
    }

    private TextBlock Lay() => MaxTextWidth is { } most ? words.GetBlock(most, IconSize) : words.GetBlock();
}
