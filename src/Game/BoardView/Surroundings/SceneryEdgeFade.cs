using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Fades out scenery, such as a palm, while only its tip is visible above the foreground layer. The tip would seem to lie on the piece bar.
/// </summary>
public sealed class SceneryEdgeFade : Component
{
    /// <summary>Share of the height that counts as the tip.</summary>
    private const float Tip = 0.5f;

    /// <summary>Minimum height of the tip, in units.</summary>
    private const float MinTip = 0.2f;

    private const double FadingTime = 0.2;

    /// <summary>Minimum alpha of the object itself. Its shadow and glow are fainter and don't count.</summary>
    private const byte Faintest = 180;

    [Inject(Optional = true)] private readonly Horizon? horizon = null;
    [Child] private readonly Sprite picture = null!;

    private (float Top, float Height)? body;
    private bool isHidden;

    protected override void OnStarted()
    {
        isHidden = IsBehind();
        picture.Opacity = isHidden ? 0 : 1;
    }

    protected override void LateUpdate()
    {
        if (IsBehind() == isHidden) return;
        isHidden = !isHidden;
        StopRoutines();
        var (from, to) = (picture.Opacity, isHidden ? 0 : 1);
        _ = Run(async () => await Tween(FadingTime, Ease.Linear, t => picture.Opacity = from + (to - from) * t));
    }

    private bool IsBehind()
    {
        if (horizon?.ForegroundTopY is not { } edge || picture.GameObject.WorldPosition.Y > edge) return false;
        var (top, height) = body ??= Measure();
        return top - edge < MathF.Max(Tip * height, MinTip);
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
