using SkiaSharp;

namespace Pawnhollow;

/// <summary>One colour all over its rectangle: paper, or what is so far away that one sees nothing on it.</summary>
public sealed class SolidColour : Element
{
    public required SKColor Colour { get; init; }

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        using var paint = new SKPaint { Color = Colour.WithAlpha((byte)(255 * opacity + 0.5f)), IsAntialias = true };
        canvas.DrawRect(box, paint);
    }
}
