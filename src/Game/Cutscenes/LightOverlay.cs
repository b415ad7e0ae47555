using SkiaSharp;

namespace Pawnhollow;

/// <summary>Tints everything behind it, for example for an evening or a storm.</summary>
internal sealed class LightOverlay : Element
{
    public LightOverlay() : base("Shade")
    {
    }

    public SKColor Light { get; set; } = SKColors.White;

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        if (Light == SKColors.White) return;
        using var paint = new SKPaint { Color = Light, BlendMode = SKBlendMode.Multiply };
        box.Inflate(box.Width, box.Height);
        canvas.DrawRect(box, paint);
    }
}
