using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// The water or the land that lies round the boards, down to the lower edge of the window. Its colour belongs to the window,
/// its waves and marks to the world.
/// </summary>
/// <param name="landscape">The folder of the landscape below assets/art, such as "beach".</param>
/// <param name="isLand">Land, not water.</param>
internal sealed class BackgroundGround(string landscape, bool isLand) : Visual
{
    /// <summary>How far the waves sway to each side, in pixels; those that are drawn later more than the first.</summary>
    private static readonly float[] Sway = [4, 5, 6];

    private const float SwayTime = 5;

    /// <summary>After so many pixels the pictures begin again.</summary>
    internal static readonly SKSize Repeat = new(640, 720);

    /// <summary>Of each picture the stripes in which there is something: where its waves run. The rest is never touched.</summary>
    private readonly Dictionary<Picture, SKRect[]> stripes = [];

    private RenderCache<(float, float, float)>? cache;
    private (float, float, float) shifts;
    private float lastPixel;

    /// <summary>A part of the world that something before it always covers, so that it need not be drawn there.</summary>
    public Func<SKRect>? Hidden { get; init; }

    /// <summary>It is everywhere.</summary>
    public override SKRect Bounds => new(-1e6f, -1e6f, 1e6f, 1e6f);

    protected override bool IsRecordable => true;

    protected override void Draw(SKCanvas canvas)
    {
        var pixel = 1 / canvas.TotalMatrix.ScaleX;
        if (!isLand && (Game.Display.IsSlowAmbientFrame || pixel != lastPixel))
            (shifts, lastPixel) = ((ShiftOf(0, pixel), ShiftOf(1, pixel), ShiftOf(2, pixel)), pixel);
        cache ??= new(Game.Display, isOpaque: true);
        cache.Draw(canvas, canvas.LocalClipBounds, shifts, Paint, FindHidden());
    }

    protected override void OnDestroyed() => cache?.Dispose();

    /// <summary>Only pixels that are covered whole.</summary>
    private SKRectI FindHidden()
    {
        if (Hidden?.Invoke() is not { } part || Game.Display.Camera is not { } camera) return default;
        var (from, to) = (camera.ToScreen(new(part.Left, part.Bottom)), camera.ToScreen(new(part.Right, part.Top)));
        return SKRectI.Floor(new SKRect(from.X, from.Y, to.X, to.Y), true);
    }

    /// <summary>The waves go by whole pixels, so that most frames are like the one before.</summary>
    private float ShiftOf(int waves, float pixel) =>
        MathF.Round(Sway[waves] * MathF.Sin((float)Game.Clock.Ambient.Time / SwayTime * MathF.Tau + waves * 2) / pixel) * pixel;

    private void Paint(SKCanvas canvas)
    {
        var window = canvas.LocalClipBounds;
        DrawDepth(canvas, window);
        if (isLand)
        {
            Cover(canvas, "land#land-marks", window, 0);
            return;
        }
        Cover(canvas, "water#water-glints", window, 0);
        Cover(canvas, "water#water-waves-1", window, shifts.Item1);
        Cover(canvas, "water#water-waves-2", window, shifts.Item2);
        Cover(canvas, "water#water-waves-3", window, shifts.Item3);
    }

    /// <summary>Its colour, without waves and marks.</summary>
    private void DrawDepth(SKCanvas canvas, SKRect window)
    {
        var picture = Find(isLand ? "land#land-depth" : "water#water-depth");
        var scale = window.Height / Repeat.Height;
        // They overlap a little, so that no seam is seen.
        for (var x = window.Left - 1; x < window.Right; x += Repeat.Width * scale - 2)
        {
            canvas.Save();
            canvas.Translate(x, window.Top);
            canvas.Scale(scale);
            picture.Draw(canvas);
            canvas.Restore();
        }
    }

    /// <summary>Repeats a picture over all that is seen of the world.</summary>
    private void Cover(SKCanvas canvas, string name, SKRect window, float shift)
    {
        var picture = Find(name);
        var own = picture.Bounds;
        for (var y = MathF.Ceiling((window.Top - own.Bottom) / Repeat.Height); y * Repeat.Height + own.Top < window.Bottom; y++)
        {
            var first = MathF.Ceiling((window.Left - own.Right - shift) / Repeat.Width);
            for (var x = first; x * Repeat.Width + own.Left + shift < window.Right; x++)
            {
                canvas.Save();
                canvas.Translate(x * Repeat.Width + shift, y * Repeat.Height);
                DrawStripes(canvas, picture);
                canvas.Restore();
            }
        }
    }

    private void DrawStripes(SKCanvas canvas, Picture picture)
    {
        if (!stripes.TryGetValue(picture, out var found)) stripes[picture] = found = FindStripes(picture);
        foreach (var stripe in found)
        {
            if (canvas.QuickReject(stripe)) continue;
            canvas.Save();
            canvas.ClipRect(stripe);
            picture.Draw(canvas);
            canvas.Restore();
        }
    }

    private static SKRect[] FindStripes(Picture picture)
    {
        var bounds = SKRectI.Ceiling(picture.Bounds, true);
        using var bitmap = new SKBitmap(new SKImageInfo(bounds.Width, bounds.Height, SKColorType.Alpha8));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear();
            canvas.Translate(-bounds.Left, -bounds.Top);
            picture.Draw(canvas);
        }
        var found = new List<SKRect>();
        var pixels = bitmap.GetPixelSpan();
        for (var row = 0; row < bounds.Height; row++)
        {
            if (pixels.Slice(row * bitmap.RowBytes, bounds.Width).IndexOfAnyExcept((byte)0) < 0) continue;
            var line = new SKRect(bounds.Left, bounds.Top + row - 1, bounds.Right, bounds.Top + row + 2);
            // Each stripe costs something too, however narrow it is.
            if (found.Count > 0 && found[^1].Bottom + 12 >= line.Top) found[^1] = found[^1] with { Bottom = line.Bottom };
            else found.Add(line);
        }
        return [.. found];
    }

    private Picture Find(string name) => Game.Content.Get<Picture>($"{landscape}/{name}");
}
