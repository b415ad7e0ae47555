using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Family;

/// <summary>
/// Icon of a game on the learning path. It is small and pale until the line before it is full; then it grows and its ring closes.
/// </summary>
public sealed class LearningPathIconAnimator : Element
{
    /// <summary>Distance between two icons.</summary>
    public const float Apart = 176;

    private const double AfterBounce = 0.09;

    /// <summary>Scale of an inactive icon.</summary>
    private const float InactiveScale = 0.45f;

    /// <summary>How far the growth of the icon is ahead of the ring's progress, as a share.</summary>
    private const float GrowthLead = 0.15f;

    private const float Ring = 64;
    private const float RingWidth = 11;
    private const float LineWidth = 14;

    /// <summary>Distance of the wooden ring in the picture below the middle of the picture.</summary>
    private const float RingDrop = 7;

    private static readonly SKColor Green = new(0x86, 0xb0, 0x5a);
    private static readonly SKColor Track = new(0xe6, 0xc6, 0x9c);

    private readonly Image icon;
    private readonly bool isLast;
    private float border;
    private float line;

    /// <param name="picture">Icon of the game: a head in a wooden ring.</param>
    /// <param name="isLast">True if no line leads to another icon.</param>
    public LearningPathIconAnimator(Picture picture, bool isLast) : base("Game")
    {
        this.isLast = isLast;
        // At this size, the wooden ring (216 of the picture's 256 pixels) fits inside the green progress ring.
        icon = new Image(picture, "icon") { Touchable = false }.Sized(134, 134).At(Anchor.Middle, 0, RingDrop);
        this.Sized(2 * Ring, 2 * Ring).Holding(icon);
    }

    /// <summary>Time in which the line to the next icon fills, in seconds.</summary>
    public double LineFillTime { get; init; } = 0.5;

    /// <summary>Time in which the icon grows and its ring closes, in seconds.</summary>
    public double IconScaleTime { get; init; } = 0.4;

    /// <summary>Duration of a bounce, in seconds.</summary>
    public double BounceTime { get; init; } = 0.25;

    /// <summary>Whether the path runs vertically, as in a portrait window.</summary>
    public bool IsUpright { get; set; }

    protected override SKRect DrawBounds => SKRect.Inflate(base.DrawBounds, Apart, Apart);

    /// <summary>Resets the icon to its inactive state.</summary>
    public void Initialize()
    {
        (border, line) = (0, 0);
        (icon.GameObject.Scale, icon.GameObject.Rotation, icon.Opacity) = (new Vector2(InactiveScale), 0, 0.5f);
    }

    /// <summary>Activates the icon. Completes when its line has reached the next icon.</summary>
    public async Task AnimateAppIcon()
    {
        _ = Run(async () => await RealTween(IconScaleTime, Ease.Linear, t =>
        {
            border = t;
            icon.GameObject.Scale = new Vector2(float.Lerp(InactiveScale, 1, Math.Min(1, t + GrowthLead)));
            icon.Opacity = Math.Min(1, 0.5f + t);
        }));
        if (!isLast) await RealTween(LineFillTime, Ease.Linear, t => line = t);
    }

    public async Task BounceIcon()
    {
        icon.GameObject.Rotation = Game.Random.Float(-3.5f, 3.5f);
        await RealTween(BounceTime, Ease.Linear, t => icon.GameObject.Scale = new Vector2(float.Lerp(icon.GameObject.Scale.X, 1.05f, t)));
        await RealSeconds(AfterBounce);
        (icon.GameObject.Scale, icon.GameObject.Rotation) = (Vector2.One, 0);
    }

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        using var paint = new SKPaint { IsAntialias = true, IsStroke = true, StrokeCap = SKStrokeCap.Round };
        var way = IsUpright ? new Vector2(0, 1) : new Vector2(1, 0);
        if (!isLast)
        {
            Stroke(Track, 1);
            if (line > 0) Stroke(Green, line);
        }
        if (border <= 0) return;
        (paint.Color, paint.StrokeWidth) = (Green.WithAlpha((byte)(255 * opacity)), RingWidth);
        // The ring grows with the icon, so that it always touches it.
        var size = icon.GameObject.Scale.X;
        canvas.Translate(0, RingDrop * (size - 1));
        canvas.Scale(size);
        canvas.DrawArc(SKRect.Create(-Ring, -Ring, 2 * Ring, 2 * Ring), -90, 360 * border, false, paint);

        void Stroke(SKColor colour, float share)
        {
            var (from, to) = (way * (Ring + RingWidth), way * (Apart - Ring - RingWidth));
            to = Vector2.Lerp(from, to, share);
            (paint.Color, paint.StrokeWidth) = (colour.WithAlpha((byte)(255 * opacity)), LineWidth);
            canvas.DrawLine(from.X, from.Y, to.X, to.Y, paint);
        }
    }
}
