using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Underlines the text of the label on its object.</summary>
public sealed class Underliner : Component
{
    [Self] private readonly Label text = null!;

    private readonly Polygon underline = new(new(0, 0), new(1, 0), new(1, 1), new(0, 1)) { IsFree = true };
    private (string, float) drawnFor;

    /// <summary>Top of the line, measured up from the lower edge of the label.</summary>
    public float HeightPosition { get; init; } = 2;

    /// <summary>Thickness of the line.</summary>
    public float Width { get; init; } = 1;

    /// <summary>Length of the line relative to the text.</summary>
    public float LengthScale { get; init; } = 1;

    protected override void OnCreated() => text.Add(underline);

    protected override void OnStarted() => Underline();

    /// <summary>Redraws the line when the text has changed, for example with the language.</summary>
    protected override void LateUpdate()
    {
        if (drawnFor != (text.Text, text.FontSize)) Underline();
    }

    private void Underline()
    {
        drawnFor = (text.Text, text.FontSize);
        underline.Colour = text.Colour;
        var side = text.Align switch { TextAlign.Left => 0, TextAlign.Right => 1, _ => 0.5f };
        underline.AnchorMin = underline.AnchorMax = underline.Pivot = new Vector2(side, 0);
        underline.Size = new Vector2(text.PreferredWidth * LengthScale, Width);
        underline.AnchoredPosition = new Vector2(0, HeightPosition - Width);
    }
}
