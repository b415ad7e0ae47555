using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// The old scene of a film on a page of paper that is turned to the left, round its edge there. Where it has been lifted one sees the new scene
/// below it, which is played already, and on its back the old one shines through.
/// </summary>
internal sealed class PageTurnTransition : Element
{
    private const double TurningTime = 0.5;

    /// <summary>How far the fold leans in the middle of its way, in units of the interface.</summary>
    private const float Slant = 70;

    /// <summary>How wide the shade is along the fold, on the page and below it, and that beside the lifted edge.</summary>
    private const float FoldWidth = 150;
    private const float ShadowWidth = 60;

    private static readonly SKColor Shade = new(0x7a, 0x35, 0x30);
    private static readonly SKPaint Faint = new() { Color = SKColors.White.WithAlpha(34) };

    private SKImage? old;
    private bool isPrinting;
    private float turned;

    public PageTurnTransition() : base("Page")
    {
        this.Sized(8000, 8000).At(Anchor.Middle);
        GameObject.Active = false;
    }

    /// <summary>Takes what is seen behind it in this frame onto the page.</summary>
    public async Task Print()
    {
        GameObject.Active = isPrinting = true;
        await Frame();
        isPrinting = false;
    }

    public async Task Turn()
    {
        turned = 0;
        // The first picture of the new scene may take long. Nobody sees that as long as the page lies over it.
        await Frame();
        Game.Sounds.Play("page");
        await RealTween(TurningTime, Ease.SineInOut, t => turned = t);
        GameObject.Active = false;
        Forget();
    }

    protected override void OnDestroyed() => Forget();

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        if (isPrinting)
        {
            if (canvas.Surface is not { } surface) return;
            Forget();
            old = surface.Snapshot();
            return;
        }
        canvas.ResetMatrix();
        var (scale, size) = (Game.Display.CanvasScale, Game.Display.Size);
        var lean = Slant * scale * MathF.Sin(MathF.PI * turned);
        var middle = float.Lerp(size.Width, 0, turned);
        var (top, bottom) = (new SKPoint(middle + lean, 0), new SKPoint(middle - lean, size.Height));
        var along = Vector2.Normalize(new(bottom.X - top.X, bottom.Y - top.Y));
        // To the right of the fold, away from it.
        var aside = new SKPoint(along.Y, -along.X);
        DrawShade(canvas, top, bottom, aside, ShadowWidth * scale, 70);
        if (old is null) return;
        using (var still = Outline(new(0, 0), top, bottom, new(0, size.Height)))
        {
            canvas.Save();
            canvas.ClipPath(still, antialias: true);
            canvas.DrawImage(old, 0, 0, SKSamplingOptions.Default);
            canvas.Restore();
        }
        // What lay to the right of the fold is seen from behind, as in a mirror that stands there.
        var mirror = new SKMatrix(2 * along.X * along.X - 1, 2 * along.X * along.Y, 0, 2 * along.X * along.Y, 2 * along.Y * along.Y - 1, 0, 0, 0, 1);
        canvas.Translate(top.X, top.Y);
        canvas.Concat(mirror);
        canvas.Translate(-top.X, -top.Y);
        DrawShade(canvas, new(size.Width, 0), new(size.Width, size.Height), new(1, 0), ShadowWidth * scale, 60);
        using var back = Outline(top, new(size.Width, 0), new(size.Width, size.Height), bottom);
        using var paper = new SKPaint { Color = InterfaceColours.Cream, IsAntialias = true };
        canvas.DrawPath(back, paper);
        canvas.ClipPath(back, antialias: true);
        canvas.DrawImage(old, 0, 0, SKSamplingOptions.Default, Faint);
        DrawShade(canvas, top, bottom, aside, FoldWidth * scale, 90);
    }

    /// <summary>A shade that lies along a line and fades away from it.</summary>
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

    private void Forget()
    {
        old?.Dispose();
        old = null;
    }
}
