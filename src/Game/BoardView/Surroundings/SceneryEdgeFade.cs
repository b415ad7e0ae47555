using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Fades out scenery, such as a palm, while only its tip is visible above the foreground layer, or while the horizon cuts off its upper part.
/// The tip would seem to lie on the piece bar, and a tree without its top looks broken.
/// </summary>
public sealed class SceneryEdgeFade : Component
{
    /// <summary>Share of the height that counts as the tip.</summary>
    private const float Tip = 0.5f;

    /// <summary>Minimum height of the tip, in units.</summary>
    private const float MinTip = 0.2f;

    /// <summary>Share of the height that the horizon may cut off.</summary>
    private const float MaxCut = 0.25f;

    private const double FadingTime = 0.2;

    /// <summary>Minimum alpha of the object itself. Its shadow and glow are fainter and don't count.</summary>
    private const byte Faintest = 180;

    [Inject(Optional = true)] private readonly Horizon? horizon = null;
    [Child] private readonly Sprite picture = null!;

    private (float Top, float Height)? body;
    private bool isHidden;

    protected override void OnStarted()
    {
        isHidden = IsCutOff();
        picture.Opacity = isHidden ? 0 : 1;
    }

    protected override void LateUpdate()
    {
        if (IsCutOff() == isHidden) return;
        isHidden = !isHidden;
        StopRoutines();
        var (from, to) = (picture.Opacity, isHidden ? 0 : 1);
        _ = Run(async () => await Tween(FadingTime, Ease.Linear, t => picture.Opacity = from + (to - from) * t));
    }

    private bool IsCutOff()
    {
        if (horizon is null) return false;
        var feet = picture.GameObject.WorldPosition.Y;
        if (feet < horizon.ForegroundTopY)
        {
            var (top, height) = body ??= Measure();
            return top - horizon.ForegroundTopY < MathF.Max(Tip * height, MinTip);
        }
        if (picture.WorldBounds.Bottom > horizon.HorizonY)
        {
            var (top, height) = body ??= Measure();
            return top - horizon.HorizonY > MaxCut * height;
        }
        return false;
    }

    /// <summary>Returns the top of the object, without shadow and glow, and its height, in world units.</summary>
    private (float Top, float Height) Measure()
    {
        var drawing = picture.Picture!;
        var bounds = SKRectI.Ceiling(drawing.Bounds, true);
        using var bitmap = new SKBitmap(new SKImageInfo(bounds.Width, bounds.Height, SKColorType.Alpha8));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear();
            canvas.Translate(-bounds.Left, -bounds.Top);
            drawing.Draw(canvas);
        }
        var pixels = bitmap.GetPixelSpan();
        var row = 0;
        while (row < bounds.Height && pixels.Slice(row * bitmap.RowBytes, bounds.Width).IndexOfAnyInRange(Faintest, byte.MaxValue) < 0) row++;
        // The origin of the drawing is at the foot of the object.
        var height = -(bounds.Top + row) * picture.WorldBounds.Height / drawing.Bounds.Height;
        return (picture.GameObject.WorldPosition.Y + height, height);
    }
}
