using SkiaSharp;

namespace Pawnhollow.Shelf;

/// <summary>Target of a <see cref="GraphicAnimator"/>: the colour of a picture, a text or a polygon.</summary>
public sealed record GraphicState(SKColor Colour)
{
    public double Duration { get; init; }

    public Ease Ease { get; init; }

    /// <summary>Whether the graphic accepts touches, effective from the start of the animation.</summary>
    public bool BlocksTouches { get; init; } = true;
}
