/*
 * Fills the element's box with one colour, with the element's opacity replacing the colour's own
 * alpha.
 */
using SkiaSharp;

namespace Pawnhollow;

/// <summary>Fills its rectangle with one colour.</summary>
public sealed class SolidColour : Element
{
    public required SKColor Colour { get; init; }

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        // Adding 0.5 rounds to the nearest step: opacity 0.5 gives 128, not 127.
        using var paint = new SKPaint { Color = Colour.WithAlpha((byte)(255 * opacity + 0.5f)), IsAntialias = true };
        canvas.DrawRect(box, paint);
    }
}
