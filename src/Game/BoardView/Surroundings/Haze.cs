using SkiaSharp;

namespace Pawnhollow;

/// <summary>Lets the ground of far boards run out into the water or the land around them, before it comes to the horizon.</summary>
internal sealed class Haze(Expanse around) : Visual
{
    /// <summary>How far it reaches below the sky, in pixels of the drawings.</summary>
    private const float Depth = 64;

    private static readonly SKPaint Fade = new()
    {
        BlendMode = SKBlendMode.DstIn,
        Shader = SKShader.CreateLinearGradient(
            new(0, 0), new(0, Depth), [SKColors.White, SKColors.White.WithAlpha(190), SKColors.Transparent], [0, 0.3f, 1], SKShaderTileMode.Clamp),
    };

    public override SKRect Bounds => new(-1e6f, -1e6f, 1e6f, 1e6f);

    protected override void Draw(SKCanvas canvas)
    {
        var window = canvas.LocalClipBounds;
        var scale = window.Height / Units.ReferenceSize.Y;
        var top = window.Top + Sky.Height * scale;
        var strip = new SKRect(window.Left, top, window.Right, top + Depth * scale);
        canvas.Save();
        canvas.ClipRect(strip);
        canvas.SaveLayer(strip, null);
        around.DrawDepth(canvas, window);
        canvas.Translate(window.Left, top);
        canvas.Scale(scale);
        canvas.DrawRect(0, 0, window.Width / scale, Depth, Fade);
        canvas.Restore();
        canvas.Restore();
    }
}
