using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Lets the ground of other boards run out into the water or the land around them, before it comes to the horizon, and where
/// the bar of the pieces lies.
/// </summary>
internal sealed class Haze(Expanse around) : Visual
{
    /// <summary>How far it reaches below the sky, in pixels of the drawings.</summary>
    private const float Depth = 64;

    /// <summary>How far it reaches up from the lower edge of the window, in pixels of the world.</summary>
    private const float BelowBoards = 116;

    private static readonly SKPaint Fade = new()
    {
        BlendMode = SKBlendMode.DstIn,
        Shader = SKShader.CreateLinearGradient(
            new(0, 0), new(0, 1), [SKColors.White, SKColors.White.WithAlpha(190), SKColors.Transparent], [0, 0.3f, 1], SKShaderTileMode.Clamp),
    };

    private SKSizeI painted;
    private SKImage? far;
    private SKImage? near;

    public override SKRect Bounds => new(-1e6f, -1e6f, 1e6f, 1e6f);

    protected override void Draw(SKCanvas canvas)
    {
        var window = canvas.LocalClipBounds;
        var top = window.Top + Sky.Height * window.Height / Units.ReferenceSize.Y;
        var under = new SKRect(window.Left, top, window.Right, top + Depth * window.Height / Units.ReferenceSize.Y);
        var above = new SKRect(window.Left, window.Bottom - BelowBoards, window.Right, window.Bottom);
        if (painted != Game.Display.Size)
        {
            Destroyed();
            painted = Game.Display.Size;
            far = Paint(window, under, false);
            near = Paint(window, above, true);
        }
        canvas.DrawImage(far, under, SKSamplingOptions.Default);
        canvas.DrawImage(near, above, SKSamplingOptions.Default);
    }

    protected override void Destroyed()
    {
        far?.Dispose();
        near?.Dispose();
    }

    /// <summary>A strip of what lies around, which hides all at one edge and nothing at the other. It only depends on the window.</summary>
    private SKImage Paint(SKRect window, SKRect strip, bool isUpwards)
    {
        var scale = painted.Width / window.Width;
        using var surface = SKSurface.Create(new SKImageInfo(
            painted.Width, (int)MathF.Ceiling(strip.Height * scale), SKImageInfo.PlatformColorType, SKAlphaType.Premul));
        var canvas = surface.Canvas;
        canvas.Scale(scale);
        canvas.Translate(-strip.Left, -strip.Top);
        around.DrawDepth(canvas, window);
        canvas.Translate(strip.Left, isUpwards ? strip.Bottom : strip.Top);
        canvas.Scale(1, isUpwards ? -strip.Height : strip.Height);
        canvas.DrawRect(0, -0.1f, strip.Width, 1.2f, Fade);
        return surface.Snapshot();
    }
}
