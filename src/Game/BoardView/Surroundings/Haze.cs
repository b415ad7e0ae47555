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

    public override SKRect Bounds => new(-1e6f, -1e6f, 1e6f, 1e6f);

    protected override void Draw(SKCanvas canvas)
    {
        var window = canvas.LocalClipBounds;
        var scale = window.Height / Units.ReferenceSize.Y;
        var top = window.Top + Sky.Height * scale;
        DrawStrip(canvas, window, top, top + Depth * scale);
        DrawStrip(canvas, window, window.Bottom, window.Bottom - BelowBoards);
    }

    /// <summary>From where it hides all to where it hides nothing.</summary>
    private void DrawStrip(SKCanvas canvas, SKRect window, float from, float to)
    {
        var strip = new SKRect(window.Left, MathF.Min(from, to), window.Right, MathF.Max(from, to));
        canvas.Save();
        canvas.ClipRect(strip);
        canvas.SaveLayer(strip, null);
        around.DrawDepth(canvas, window);
        canvas.Translate(window.Left, from);
        canvas.Scale(1, to - from);
        canvas.DrawRect(0, 0, window.Width, 1, Fade);
        canvas.Restore();
        canvas.Restore();
    }
}
