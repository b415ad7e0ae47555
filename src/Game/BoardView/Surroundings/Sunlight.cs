using SkiaSharp;

namespace Pawnhollow;

/// <summary>The warm light over the world: brighter where the sun stands, and softly shaded towards the edges of the window.</summary>
internal sealed class Sunlight : Visual
{
    /// <summary>It is so soft that few pixels are enough.</summary>
    private static readonly SKSizeI Size = new(160, 90);

    private static readonly SKColor Warm = new(0xff, 0xf3, 0xc0);
    private static readonly SKColor Dusk = new(0x8a, 0x4a, 0x5a);

    private SKImage? light;

    public override SKRect Bounds => new(-1e6f, -1e6f, 1e6f, 1e6f);

    protected override void Draw(SKCanvas canvas)
    {
        light ??= Paint();
        canvas.DrawImage(light, canvas.LocalClipBounds, new SKSamplingOptions(SKFilterMode.Linear));
    }

    protected override void Destroyed() => light?.Dispose();

    private static SKImage Paint()
    {
        using var surface = SKSurface.Create(new SKImageInfo(Size.Width, Size.Height, SKImageInfo.PlatformColorType, SKAlphaType.Premul));
        surface.Canvas.Scale(Size.Width / Units.ReferenceSize.X);
        Fill(surface.Canvas, new(300, 0), 760, [Warm.WithAlpha(61), Warm.WithAlpha(0)], [0, 1]);
        Fill(surface.Canvas, new(560, 300), 880, [Dusk.WithAlpha(0), Dusk.WithAlpha(41)], [0.6f, 1]);
        return surface.Snapshot();
    }

    private static void Fill(SKCanvas canvas, SKPoint centre, float radius, SKColor[] colours, float[] places)
    {
        using var shader = SKShader.CreateRadialGradient(centre, radius, colours, places, SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = shader };
        canvas.DrawPaint(paint);
    }
}
