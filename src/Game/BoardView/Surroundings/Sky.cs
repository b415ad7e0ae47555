using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Draws a strip of sky along the upper edge of the window, with the next landmark on the horizon. The strip covers the ground and the
/// objects behind it.
/// </summary>
/// <param name="landscape">Folder of the landscape in assets/art.</param>
internal sealed class Sky(string landscape) : Visual
{
    /// <summary>Height of the strip, in reference pixels.</summary>
    public const float Height = 70;

    /// <summary>Size of the drawing that holds all its pictures.</summary>
    private static readonly SKSize Sheet = new(1280, 360);

    /// <summary>Clouds with their speed, in pixels per second.</summary>
    private static readonly (string Name, float Speed)[] Clouds = [("cloud-1", 1.6f), ("cloud-2", 1.1f)];

    /// <summary>Parallax factor: how far the landmark moves when the camera moves by 1.</summary>
    private const float Distance = 0.04f;

    /// <summary>Seconds in which a landmark rises from the horizon or sinks below it.</summary>
    private const float RiseTime = 0.6f;

    /// <summary>Scale of a landmark at <see cref="Nearness"/> 0.</summary>
    private const float Smallest = 0.55f;

    private const float GrowingTime = 0.8f;

    /// <summary>Shift of the sun to the left when another element hangs in front of it, in pixels.</summary>
    private const float SunShift = 342;

    /// <summary>Smoothing time when the sun moves to the left or back, in seconds.</summary>
    private const float SunTime = 0.5f;

    [Inject(Optional = true)] private readonly Horizon? horizon = null;

    private float nearness = 1;
    private float speed;
    private float sunShift;
    private float sunSpeed;
    private string? shown;
    private float height = 1;

    /// <summary>Name of the landmark on the horizon, such as "lighthouse". A new one rises after the old one has sunk.</summary>
    public string? Next { get; set; }

    /// <summary>Nearness of the landmark, 0 to 1. A nearer landmark is drawn larger.</summary>
    public float Nearness { get; set; } = 1;

    /// <summary>Moves the sun to the left of its usual position.</summary>
    public bool IsSunOnLeft { get; set; }

    public override SKRect Bounds => new(-1e6f, -1e6f, 1e6f, 1e6f);

    protected override void OnCreated() => (shown, nearness) = (Next, Nearness);

    protected override void Update()
    {
        sunShift = Smoothing.Follow(sunShift, IsSunOnLeft ? SunShift : 0, ref sunSpeed, SunTime, Game.Clock.RealDelta);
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
        // Scale with the window, not with the zoom: the strip keeps its share of the height.
        var scale = window.Height / Units.ReferenceSize.Y;
        canvas.Save();
        canvas.Translate(window.MidX, window.Top);
        canvas.Scale(scale);
        var width = window.Width / scale;
        canvas.ClipRect(new SKRect(-width / 2, 0, width / 2, Height));
        canvas.Translate(0, Height - Sheet.Height);
        // Overlap the pictures slightly to avoid visible seams.
        for (var x = -width / 2; x < width / 2; x += Sheet.Width - 2) DrawAt(canvas, "sky", x);
        DrawAt(canvas, "sun", -Sheet.Width / 2 - sunShift);
        foreach (var (name, speed) in Clouds) DrawWrapped(canvas, name, (float)Game.Clock.Time * speed, width);
        DrawHills(canvas, width, -window.MidX * Distance / scale);
        if (shown is not null)
        {
            canvas.Translate(0, (1 - Interpolation.Interpolate(0, 1, height, 1, Ease.QuadInOut)) * Height);
            DrawWrapped(canvas, shown, -window.MidX * Distance / scale, width, float.Lerp(Smallest, 1, nearness));
        }
        canvas.Restore();
    }

    /// <summary>Draws the coast or the hills along the whole horizon. Both ends of the picture fit together.</summary>
    private void DrawHills(SKCanvas canvas, float width, float drift)
    {
        // Overlap the pictures slightly to avoid visible seams.
        var length = Sheet.Width - 1;
        for (var x = -width / 2 + (drift % length - length) % length; x < width / 2; x += length) DrawAt(canvas, "hills", x);
    }

    /// <summary>Draws a picture that drifts sideways. It leaves the window on one side and returns on the other.</summary>
    private void DrawWrapped(SKCanvas canvas, string name, float drift, float width, float size = 1)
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
