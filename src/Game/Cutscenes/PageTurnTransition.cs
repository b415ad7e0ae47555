using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Transition between two shots: the previous one is on a page that turns to the left and reveals the next one, which is playing already.
/// The back of the page shows the old picture faintly.
/// </summary>
internal sealed class PageTurnTransition : Element
{
    private const double TurningTime = 0.5;

    /// <summary>Maximum slant of the fold, in canvas units.</summary>
    private const float Slant = 70;

    /// <summary>Width of the shadow along the fold.</summary>
    private const float FoldWidth = 150;

    /// <summary>Width of the shadows below the page and beside its lifted edge.</summary>
    private const float ShadowWidth = 60;

    private static readonly SKColor Shade = new(0x7a, 0x35, 0x30);
    private static readonly SKPaint Faint = new() { Color = SKColors.White.WithAlpha(34) };

    private SKImage? snapshot;
    private bool isCapturing;
    private float progress;

    public PageTurnTransition() : base("Page")
    {
        this.Sized(8000, 8000).At(Anchor.Middle);
        GameObject.Active = false;
    }

    /// <summary>Captures the current frame as the picture on the page.</summary>
    public async Task Capture()
    {
        GameObject.Active = isCapturing = true;
        await Frame();
        isCapturing = false;
    }

    /// <summary>Turns the page and reveals the next shot. Call <see cref="Capture"/> before that shot begins.</summary>
    public async Task Turn()
    {
        progress = 0;
        // The first frame of the next shot may take long. The page hides that.
        await Frame();
        Game.Sounds.Play("page");
        await RealTween(TurningTime, Ease.SineInOut, t => progress = t);
        GameObject.Active = false;
        ReleaseSnapshot();
    }

    protected override void OnDestroyed() => ReleaseSnapshot();

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        if (isCapturing)
        {
            if (canvas.Surface is not { } surface) return;
            ReleaseSnapshot();
            snapshot = surface.Snapshot();
            return;
        }
        canvas.ResetMatrix();
        var (scale, size) = (Game.Display.CanvasScale, Game.Display.Size);
        var lean = Slant * scale * MathF.Sin(MathF.PI * progress);
        var middle = float.Lerp(size.Width, 0, progress);
        var (top, bottom) = (new SKPoint(middle + lean, 0), new SKPoint(middle - lean, size.Height));
        var along = Vector2.Normalize(new(bottom.X - top.X, bottom.Y - top.Y));
        // The direction to the right of the fold.
        var aside = new SKPoint(along.Y, -along.X);
        DrawShade(canvas, top, bottom, aside, ShadowWidth * scale, 70);
        if (snapshot is null) return;
        using (var still = Outline(new(0, 0), top, bottom, new(0, size.Height)))
        {
            canvas.Save();
            canvas.ClipPath(still, antialias: true);
            canvas.DrawImage(snapshot, 0, 0, SKSamplingOptions.Default);
            canvas.Restore();
        }
        // Mirror the part to the right of the fold: it is seen from behind.
        var mirror = new SKMatrix(2 * along.X * along.X - 1, 2 * along.X * along.Y, 0, 2 * along.X * along.Y, 2 * along.Y * along.Y - 1, 0, 0, 0, 1);
        canvas.Translate(top.X, top.Y);
        canvas.Concat(mirror);
        canvas.Translate(-top.X, -top.Y);
        DrawShade(canvas, new(size.Width, 0), new(size.Width, size.Height), new(1, 0), ShadowWidth * scale, 60);
        using var back = Outline(top, new(size.Width, 0), new(size.Width, size.Height), bottom);
        using var paper = new SKPaint { Color = InterfaceColours.Cream, IsAntialias = true };
        canvas.DrawPath(back, paper);
        canvas.ClipPath(back, antialias: true);
        canvas.DrawImage(snapshot, 0, 0, SKSamplingOptions.Default, Faint);
        DrawShade(canvas, top, bottom, aside, FoldWidth * scale, 90);
    }

    /// <summary>Draws a shadow along a line that fades out to one side.</summary>
    private static void DrawShade(SKCanvas canvas, SKPoint from, SKPoint to, SKPoint aside, float width, byte depth)
    {
        var reach = new SKPoint(aside.X * width, aside.Y * width);
        using var fading = SKShader.CreateLinearGradient(from, from + reach, [Shade.WithAlpha(depth), Shade.WithAlpha(0)], SKShaderTileMode.Clamp);
        using var paint = new SKPaint { Shader = fading };
        using var strip = Outline(from, to, to + reach, from + reach);
        canvas.DrawPath(strip, paint);
    }

    private static SKPath Outline(params ReadOnlySpan<SKPoint> corners)
    {
        using var line = new SKPathBuilder();
        line.AddPoly(corners, close: true);
        return line.Detach();
    }

    private void ReleaseSnapshot()
    {
        snapshot?.Dispose();
        snapshot = null;
    }
}
