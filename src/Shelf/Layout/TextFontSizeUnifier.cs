namespace Pawnhollow.Shelf;

/// <summary>Gives labels that belong together the same size of letters, so that the longest of them fits.</summary>
public sealed class TextFontSizeUnifier(params IEnumerable<Label> texts) : Component
{
    private readonly Label[] texts = [.. texts];

    /// <summary>How wide a letter may be to its share of the label.</summary>
    public float WidthFactor { get; init; } = 1;

    /// <summary>How much higher a label is than its letters.</summary>
    public float HeightFactor { get; init; } = 1;

    protected override void LateUpdate()
    {
        var longest = texts.Length == 0 ? 0 : texts.Max(text => text.Text.Length);
        if (longest == 0) return;
        var size = texts.Min(text => MathF.Min(MathF.Round(text.Width / longest * WidthFactor), MathF.Round(text.Height / HeightFactor)));
        foreach (var text in texts) text.FontSize = Math.Max(size, 1);
    }
}
