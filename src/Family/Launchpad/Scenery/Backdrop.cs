using SkiaSharp;

namespace Pawnhollow.Family;

/// <summary>Background of a whole window, cached as an image. Repainted only when its properties or the window change.</summary>
public abstract class Backdrop : Element
{
    private const double ChangeTime = 1.2;

    private SKImage? still;
    private (SKMatrix, SKRectI) painted;

    /// <summary>The previous image, which fades out after a change.</summary>
    private SKImage? former;
    private double changed;

    /// <summary>Incremented on every change. Part of the recorded hash, so that the display notices the change.</summary>
    private int version;

    protected Backdrop(string name) : base(name) => this.Fill();

    protected override void OnDestroyed()
    {
        still?.Dispose();
        former?.Dispose();
    }

    protected override bool IsRecordable => true;

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        var now = (Place: canvas.TotalMatrix, Window: canvas.DeviceClipBounds);
        if (now.Window.IsEmpty || canvas.TryRecord(canvas.LocalClipBounds, HashCode.Combine(version, box, former is null ? 0 : Game.Clock.RealTime))) return;
        if (still is null || painted != now) Paint(box, now.Place, now.Window);
        canvas.ResetMatrix();
        canvas.DrawImage(still, now.Window.Left, now.Window.Top, SKSamplingOptions.Default);
        if (former is not null) DrawFormer(canvas, now.Window);
        canvas.SetMatrix(now.Place);
    }

    /// <summary>Cross-fades the next change, if the background was drawn before. Call this before setting the properties.</summary>
    protected void ChangeSoftly()
    {
        if (still is null) return;
        former?.Dispose();
        (former, still, changed) = (still, null, Game.Clock.RealTime);
        version++;
    }

    /// <summary>Paints the static content. The visible area can be larger than the box.</summary>
    protected abstract void Paint(SKCanvas canvas, SKRect box);

    /// <summary>Sets a field that affects the appearance. Discards the cached image if the value is new.</summary>
    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        version++;
        still?.Dispose();
        still = null;
    }

    /// <summary>Paints a picture with its origin at a point.</summary>
    protected void Paint(SKCanvas canvas, string picture, float x, float y, float size = 1, SKColor? tint = null)
    {
        canvas.Save();
        canvas.Translate(x, y);
        canvas.Scale(size);
        Game.Content.Get<Picture>(picture).Draw(canvas, tint ?? SKColors.White);
        canvas.Restore();
    }

    private void DrawFormer(SKCanvas canvas, SKRectI window)
    {
        var left = 1 - (Game.Clock.RealTime - changed) / ChangeTime;
        if (left > 0 && former!.Width == window.Width && former.Height == window.Height)
        {
            using var paint = new SKPaint { Color = SKColors.White.WithAlpha((byte)(255 * left)) };
            canvas.DrawImage(former, window.Left, window.Top, SKSamplingOptions.Default, paint);
            return;
        }
        former!.Dispose();
        former = null;
    }

    /// <summary>
    /// Paints a vertical gradient: draws a column of one pixel and stretches it over the whole width. Many times faster than a gradient
    /// over the whole area, which is calculated for every pixel.
    /// </summary>
    protected static void PaintColumn(SKCanvas canvas, SKRect area, Action<SKCanvas> paint)
    {
        var rows = Math.Max(1, (int)MathF.Ceiling(area.Height * canvas.TotalMatrix.ScaleY));
        using var column = SKSurface.Create(new SKImageInfo(1, rows, SKImageInfo.PlatformColorType, SKAlphaType.Opaque));
        column.Canvas.Scale(1, rows / area.Height);
        column.Canvas.Translate(0, -area.Top);
        paint(column.Canvas);
        using var image = column.Snapshot();
        canvas.DrawImage(image, area, SKSamplingOptions.Default);
    }

    private void Paint(SKRect box, SKMatrix place, SKRectI window)
    {
        still?.Dispose();
        using var surface = SKSurface.Create(new SKImageInfo(window.Width, window.Height, SKImageInfo.PlatformColorType, SKAlphaType.Opaque));
        surface.Canvas.SetMatrix(place.PostConcat(SKMatrix.CreateTranslation(-window.Left, -window.Top)));
        Paint(surface.Canvas, box);
        (still, painted) = (surface.Snapshot(), (place, window));
    }
}
