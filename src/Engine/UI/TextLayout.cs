using System.Globalization;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Style and layout options of a text, shared by labels and text in the world. Caches the result.</summary>
internal sealed class TextLayout(Func<Game> game)
{
    private TextBlock? block;
    private SKSize laidFor;
    private SKColor? ownColour;

    public string Text { get; set => Set(ref field, value); } = "";

    public float FontSize { get; set => Set(ref field, value); } = 26;

    public float SmallestSize { get; set => Set(ref field, value); }

    public bool UsesEllipsis { get; set => Set(ref field, value); }

    public Font? Font { get; set => Set(ref field, value); }

    /// <summary>Uses <see cref="Theme.TextFont"/> in place of <see cref="Theme.Font"/> while <see cref="Font"/> is null.</summary>
    public bool UsesTextFont { get; set => Set(ref field, value); }

    /// <summary>Colour of the text. Until it is set, the one of the theme.</summary>
    public SKColor Colour { get => ownColour ?? game().Theme.DarkTextColour; set => Set(ref ownColour, value); }

    public bool IsRich { get; set => Set(ref field, value); }

    /// <summary>Whether wrapped lines get a similar length.</summary>
    public bool IsEven { get; set => Set(ref field, value); }

    /// <summary>Text style without shrinking and tags.</summary>
    public TextStyle Style => new(Font ?? game().Content.Get<Font>(UsesTextFont ? game().Theme.TextFont : game().Theme.Font), FontSize, Colour);

    /// <summary>Font size after shrinking.</summary>
    public float UsedSize { get; private set; }

    /// <summary>Whether the text was cut with an ellipsis.</summary>
    public bool IsCut { get; private set; }

    /// <summary>Called when a property changes that affects the layout.</summary>
    public Action? Changed { get; init; }

    /// <summary>Lays out the text for the given space. Without a width, it doesn't wrap.</summary>
    public TextBlock GetBlock(float width = float.MaxValue, float height = float.MaxValue)
    {
        var room = new SKSize(width, SmallestSize > 0 ? height : 0);
        // Text that fits without wrapping needs no new layout.
        var fitsAnyway = SmallestSize <= 0 && laidFor.Width == float.MaxValue && block is not null && MathF.Ceiling(block.Width) <= width;
        if (block is not null && (laidFor == room || fitsAnyway)) return block;
        laidFor = room;
        (UsedSize, IsCut) = (FontSize, false);
        var shown = Text;
        block = LayAt(shown, UsedSize, width);
        while (SmallestSize > 0 && UsedSize > SmallestSize && IsTooLarge(block))
        {
            UsedSize = Math.Max(UsedSize - 1, SmallestSize);
            block = LayAt(shown, UsedSize, width);
        }
        var characters = UsesEllipsis && SmallestSize > 0 && IsTooLarge(block) ? new StringInfo(Text) : null;
        for (var most = (characters?.LengthInTextElements ?? 0) - 1; most > 0 && IsTooLarge(block); most--)
        {
            (shown, IsCut) = (characters!.SubstringByTextElements(0, most).TrimEnd() + "…", true);
            block = LayAt(shown, UsedSize, width);
        }
        if (IsEven && block.LineCount > 1) block = LayAt(shown, UsedSize, width, isEven: true);
        return block;

        bool IsTooLarge(TextBlock laid) => MathF.Floor(laid.Height) > height || MathF.Floor(laid.Width) > width;
    }

    private TextBlock LayAt(string text, float size, float width, bool isEven = false)
    {
        var style = Style with { Size = size };
        return TextBlock.Create(IsRich ? RichText.Read(text, style, Bolder) : [(text, style)], width == float.MaxValue ? null : width, isEven);

        Font Bolder(Font font) => game().Content.Find<Font>(font.Name.Replace("Medium", "Bold").Replace("Regular", "Bold")) ?? font;
    }

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        block = null;
        Changed?.Invoke();
    }
}
