using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Draws the water or the land around the boards, down to the lower edge of the window. The base colour is fixed to the window, the waves
/// and marks to the world.
/// </summary>
/// <param name="landscape">Folder of the landscape in assets/art, such as "beach".</param>
/// <param name="isLand">Draws land instead of water.</param>
internal sealed class BackgroundGround(string landscape, bool isLand) : Visual
{
    /// <summary>Amplitude of each wave layer, in pixels.</summary>
    private static readonly float[] Sway = [4, 5, 6];

    private const float SwayTime = 5;

    /// <summary>Period of the pictures, in pixels.</summary>
    internal static readonly SKSize Repeat = new(640, 720);

    /// <summary>The stripes of each picture that are not transparent. Only these are drawn.</summary>
    private readonly Dictionary<Picture, SKRect[]> stripes = [];

    private RenderCache<(float, float, float)>? cache;
    private (float, float, float) shifts;
    private float lastPixel;

    /// <summary>Returns a part of the world that is always covered by an object in front. It is not drawn.</summary>
    public Func<SKRect>? Hidden { get; init; }

    /// <summary>Unlimited: the ground fills every view.</summary>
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

    /// <summary>Returns the hidden part in window pixels. Partly covered pixels don't count.</summary>
    private SKRectI FindHidden()
    {
        if (Hidden?.Invoke() is not { } part || Game.Display.Camera is not { } camera) return default;
        var (from, to) = (camera.ToScreen(new(part.Left, part.Bottom)), camera.ToScreen(new(part.Right, part.Top)));
        return SKRectI.Floor(new SKRect(from.X, from.Y, to.X, to.Y), true);
    }

    /// <summary>Returns the shift of a wave layer, in whole pixels, so that most frames equal the one before.</summary>
    private float ShiftOf(int waves, float pixel) =>
        MathF.Round(Sway[waves] * MathF.Sin((float)Game.Clock.Ambient.Time / SwayTime * MathF.Tau + waves * 2) / pixel) * pixel;

    private void Paint(SKCanvas canvas)
    {
        var window = canvas.LocalClipBounds;
        DrawBaseColour(canvas, window);
        if (isLand)
        {
            TilePicture(canvas, "land#land-marks", window, 0);
            return;
        }
        TilePicture(canvas, "water#water-glints", window, 0);
        TilePicture(canvas, "water#water-waves-1", window, shifts.Item1);
        TilePicture(canvas, "water#water-waves-2", window, shifts.Item2);
        TilePicture(canvas, "water#water-waves-3", window, shifts.Item3);
    }

    /// <summary>Draws the base colour, without waves and marks.</summary>
    private void DrawBaseColour(SKCanvas canvas, SKRect window)
    {
        var picture = Find(isLand ? "land#land-depth" : "water#water-depth");
        var scale = window.Height / Repeat.Height;
        // Overlap the pictures slightly to avoid visible seams.
        for (var x = window.Left - 1; x < window.Right; x += Repeat.Width * scale - 2)
        {
            canvas.Save();
            canvas.Translate(x, window.Top);
            canvas.Scale(scale);
            picture.Draw(canvas);
            canvas.Restore();
        }
    }

    /// <summary>Tiles a picture over the visible part of the world.</summary>
    private void TilePicture(SKCanvas canvas, string name, SKRect window, float shift)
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
            // Merge stripes that are close: each one has a fixed cost.
            if (found.Count > 0 && found[^1].Bottom + 12 >= line.Top) found[^1] = found[^1] with { Bottom = line.Bottom };
            else found.Add(line);
        }
        return [.. found];
    }

    private Picture Find(string name) => Game.Content.Get<Picture>($"{landscape}/{name}");
}
