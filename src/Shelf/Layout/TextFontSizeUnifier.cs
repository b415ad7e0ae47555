namespace Pawnhollow.Shelf;

/// <summary>Sets the same font size on several labels, small enough for the longest text.</summary>
public sealed class TextFontSizeUnifier(params IEnumerable<Label> texts) : Component
{
    private readonly Label[] texts = [.. texts];

    /// <summary>Font size relative to the label width per character.</summary>
    public float WidthFactor { get; init; } = 1;

    /// <summary>Label height relative to the font size.</summary>
    public float HeightFactor { get; init; } = 1;

    protected override void LateUpdate()
    {
        var longest = texts.Length == 0 ? 0 : texts.Max(text => text.Text.Length);
        if (longest == 0) return;
        var size = texts.Min(text => MathF.Min(MathF.Round(text.Width / longest * WidthFactor), MathF.Round(text.Height / HeightFactor)));
        foreach (var text in texts) text.FontSize = Math.Max(size, 1);
    }
}
