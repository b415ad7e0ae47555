using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// What lies round the boards of a place: water or land down to the lower edge of the window, and a strip of sky with the land
/// that comes next. Waves and marks lie on the world, everything else in the window, wherever the camera is.
/// </summary>
/// <param name="place">Its folder below assets/art, such as "beach".</param>
public sealed class Surroundings(string place) : Visual
{
    /// <summary>How far the waves sway to each side, in pixels.</summary>
    private const float Sway = 6;

    private const float SwayTime = 5;

    private static readonly SKSize Repeat = new(640, 720);

    /// <summary>Whether the boards lie on land; otherwise water is all around them.</summary>
    public bool OnLand { get; init; }

    /// <summary>The land on the horizon, such as "lighthouse": where the way leads next.</summary>
    public string? Next { get; init; }

    /// <summary>The height of the strip of sky, in pixels.</summary>
    public float SkyHeight { get; init; } = 70;

    /// <summary>It is everywhere.</summary>
    public override SKRect Bounds => new(-1e6f, -1e6f, 1e6f, 1e6f);

    protected override void Draw(SKCanvas canvas)
    {
        var window = canvas.LocalClipBounds;
        var horizon = window.Top + SkyHeight;
        var kind = OnLand ? "land" : "water";
        Fill(canvas, $"{kind}#{kind}-depth", new SKRect(window.Left, horizon, window.Right, window.Bottom));
        canvas.Save();
        canvas.ClipRect(new SKRect(window.Left, horizon, window.Right, window.Bottom));
        if (OnLand)
        {
            Cover(canvas, "land#land-marks", window, 0);
        }
        else
        {
            Cover(canvas, "water#water-glints", window, 0);
            for (var i = 1; i <= 3; i++)
                Cover(canvas, $"water#water-waves-{i}", window, Sway * MathF.Sin((float)Game.Clock.Time / SwayTime * MathF.Tau + i * 2));
        }
        canvas.Restore();
        DrawSky(canvas, window, horizon);
    }

    /// <summary>The sky, as wide as the window, with its lower edge on the horizon.</summary>
    private void DrawSky(SKCanvas canvas, SKRect window, float horizon)
    {
        canvas.Save();
        canvas.ClipRect(new SKRect(window.Left, window.Top, window.Right, horizon));
        Fill(canvas, "far#far-sky", new SKRect(window.Left, horizon - 360, window.Right, horizon));
        canvas.Translate(window.MidX - 640, horizon - 360);
        foreach (var part in new[] { "sun", "cloud-1", "cloud-2" }) Picture("far#far-" + part).Draw(canvas);
        if (Next is not null) Picture("far#far-" + Next).Draw(canvas);
        canvas.Restore();
    }

    private void Fill(SKCanvas canvas, string picture, SKRect box)
    {
        var found = Picture(picture);
        canvas.Save();
        canvas.Translate(box.Left, box.Top);
        canvas.Scale(box.Width / found.Bounds.Width, box.Height / found.Bounds.Height);
        canvas.Translate(-found.Bounds.Left, -found.Bounds.Top);
        found.Draw(canvas);
        canvas.Restore();
    }

    /// <summary>Repeats a picture over all that is seen of the world.</summary>
    private void Cover(SKCanvas canvas, string picture, SKRect window, float shift)
    {
        var found = Picture(picture);
        var own = found.Bounds;
        for (var y = MathF.Ceiling((window.Top - own.Bottom) / Repeat.Height); y * Repeat.Height + own.Top < window.Bottom; y++)
        {
            for (var x = MathF.Ceiling((window.Left - own.Right - shift) / Repeat.Width); x * Repeat.Width + own.Left + shift < window.Right; x++)
            {
                canvas.Save();
                canvas.Translate(x * Repeat.Width + shift, y * Repeat.Height);
                found.Draw(canvas);
                canvas.Restore();
            }
        }
    }

    private Picture Picture(string name) => Game.Content.Get<Picture>($"{place}/{name}");
}
