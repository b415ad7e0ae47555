using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// A strip of sky along the upper edge of the window, with the land on the horizon to which the way leads next. The ground goes on
/// behind it, and what stands there is not seen.
/// </summary>
/// <param name="landscape">The folder of the landscape below assets/art.</param>
internal sealed class Sky(string landscape) : Visual
{
    /// <summary>The height of the strip, in pixels of the drawings.</summary>
    public const float Height = 70;

    /// <summary>The sheet on which it is drawn.</summary>
    private static readonly SKSize Sheet = new(1280, 360);

    /// <summary>How fast a cloud goes, in pixels a second.</summary>
    private static readonly (string Name, float Speed)[] Clouds = [("cloud-1", 1.6f), ("cloud-2", 1.1f)];

    /// <summary>How much less the far land moves than the world before it.</summary>
    private const float Distance = 0.04f;

    /// <summary>The time in which a land comes up from behind the horizon, or goes down.</summary>
    private const float RiseTime = 0.6f;

    /// <summary>How large a land is that is still far away.</summary>
    private const float Smallest = 0.55f;

    private const float GrowingTime = 0.8f;

    /// <summary>How far the sun goes to the left when something hangs before it, in pixels, and how long that takes.</summary>
    private const float SunWay = 342;
    private const float SunTime = 0.5f;

    [Inject(Optional = true)] private readonly Horizon? horizon = null;

    private float nearness = 1;
    private float speed;
    private float sunShift;
    private float sunSpeed;
    private string? shown;
    private float height = 1;

    /// <summary>The land on the horizon, such as "lighthouse"; another one comes up when the old one has gone down.</summary>
    public string? Next { get; set; }

    /// <summary>How near that land is, from 0 to 1. The nearer, the larger.</summary>
    public float Nearness { get; set; } = 1;

    /// <summary>Whether the sun stands further to the left than usually.</summary>
    public bool IsSunAside { get; set; }

    public override SKRect Bounds => new(-1e6f, -1e6f, 1e6f, 1e6f);

    protected override void OnCreated() => (shown, nearness) = (Next, Nearness);

    protected override void Update()
    {
        sunShift = Smoothing.Follow(sunShift, IsSunAside ? SunWay : 0, ref sunSpeed, SunTime, Game.Clock.RealDelta);
        var step = Game.Clock.RealDelta / RiseTime;
        if (shown == Next) height = MathF.Min(height + step, 1);
        else if (height > 0 && shown is not null) height = MathF.Max(height - step, 0);
        else (shown, height, nearness) = (Next, 0, Nearness);
        if (shown == Next) nearness = Smoothing.Follow(nearness, Nearness, ref speed, GrowingTime, Game.Clock.RealDelta);
    }

    protected override void LateUpdate()
    {
        if (horizon is not null && Game.Display.Camera is { } camera)
            horizon.HorizonY = camera.GameObject.WorldPosition.Y + camera.Size * (1 - 2 * Height / Units.ReferenceSize.Y);
    }

    protected override void OnDisabled()
    {
        if (horizon is not null) horizon.HorizonY = null;
    }

    protected override bool IsRecordable => true;

    protected override void Draw(SKCanvas canvas)
    {
        var window = canvas.LocalClipBounds;
        // However near the camera is, the strip is as high as in the window for which it was drawn.
        var scale = window.Height / Units.ReferenceSize.Y;
        canvas.Save();
        canvas.Translate(window.MidX, window.Top);
        canvas.Scale(scale);
        var width = window.Width / scale;
        canvas.ClipRect(new SKRect(-width / 2, 0, width / 2, Height));
        canvas.Translate(0, Height - Sheet.Height);
        // They overlap a little, so that no seam is seen.
        for (var x = -width / 2; x < width / 2; x += Sheet.Width - 2) DrawAt(canvas, "sky", x);
        DrawAt(canvas, "sun", -Sheet.Width / 2 - sunShift);
        foreach (var (name, speed) in Clouds) DrawRound(canvas, name, (float)Game.Clock.Time * speed, width);
        DrawHills(canvas, width, -window.MidX * Distance / scale);
        if (shown is not null)
        {
            canvas.Translate(0, (1 - Interpolation.Interpolate(0, 1, height, 1, Ease.QuadInOut)) * Height);
            DrawRound(canvas, shown, -window.MidX * Distance / scale, width, float.Lerp(Smallest, 1, nearness));
        }
        canvas.Restore();
    }

    /// <summary>The coast or the hills that one sees everywhere on the horizon; their two ends fit together.</summary>
    private void DrawHills(SKCanvas canvas, float width, float drift)
    {
        // They overlap a little, so that no seam is seen.
        var length = Sheet.Width - 1;
        for (var x = -width / 2 + (drift % length - length) % length; x < width / 2; x += length) DrawAt(canvas, "hills", x);
    }

    /// <summary>Draws what goes sideways: what leaves the window on one side comes back on the other.</summary>
    private void DrawRound(SKCanvas canvas, string name, float drift, float width, float size = 1)
    {
        var own = Find(name).Bounds;
        var room = width + own.Width;
        var place = own.MidX - Sheet.Width / 2 + drift + room / 2;
        canvas.Save();
        canvas.Translate(place - MathF.Floor(place / room) * room - room / 2, Sheet.Height);
        canvas.Scale(size);
        canvas.Translate(0, -Sheet.Height);
        DrawAt(canvas, name, -own.MidX);
        canvas.Restore();
    }

    private void DrawAt(SKCanvas canvas, string name, float x)
    {
        canvas.Save();
        canvas.Translate(x, 0);
        Find(name).Draw(canvas);
        canvas.Restore();
    }

    private Picture Find(string name) => Game.Content.Get<Picture>($"{landscape}/far#far-{name}");
}
