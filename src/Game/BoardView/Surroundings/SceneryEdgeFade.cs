using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Lets a piece of scenery, such as a palm, fade out while only its tip looks out above the paper in front: there it would seem to lie on
/// the bar.
/// </summary>
public sealed class SceneryEdgeFade : Component
{
    /// <summary>So much of its height is a tip, and at least so much of a square.</summary>
    private const float Tip = 0.5f;
    private const float MinTip = 0.2f;

    private const double FadingTime = 0.2;

    /// <summary>Shadow and glow are fainter, and nobody takes them for the thing.</summary>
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

    /// <summary>Where the thing itself ends above, and how high it is, in the world.</summary>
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
        // It stands on the origin of its drawing.
        var height = -(bounds.Top + row) * picture.WorldBounds.Height / drawing.Bounds.Height;
        return (picture.GameObject.WorldPosition.Y + height, height);
    }
}
