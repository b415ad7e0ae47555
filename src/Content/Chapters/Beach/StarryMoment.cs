using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>For a moment it is night, and the stars come out.</summary>
public sealed class StarryMoment : Visual
{
    private static readonly SKColor Night = new(0x1f, 0x28, 0x50);

    private float darkness;

    public StarryMoment()
    {
        Layer = "UI";
        Order = -10;
    }

    public override SKRect Bounds => new(-1e6f, -1e6f, 1e6f, 1e6f);

    protected override void Started()
    {
        var view = Game.Display.Camera?.View ?? default;
        Thing.WorldPosition = new(view.MidX, view.MidY);
        Thing.Add(new Thing("Stars", new Particles("effects/star", "effects/spark")
        {
            Layer = "UI",
            Burst = 60,
            Area = new(view.Width, view.Height),
            Life = (1, 1.6f),
            Size = (0.4f, 1.3f),
            Turn = (0, 70),
            Spin = (-30, 30),
            Growth = 0.5f,
        }));
        Game.Sounds.Play("stars");
        _ = Run(async () =>
        {
            await Tween(0.25, t => darkness = t);
            await Seconds(0.7);
            await Tween(0.5, t => darkness = 1 - t);
            Thing.Destroy();
        });
    }

    protected override void Draw(SKCanvas canvas)
    {
        using var paint = new SKPaint { Color = Night.WithAlpha((byte)(130 * darkness)) };
        canvas.DrawRect(canvas.LocalClipBounds, paint);
    }
}
