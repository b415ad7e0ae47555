using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>Turns land and sea dark for a moment and shows stars. The pieces stay well visible.</summary>
public sealed class StarryNightEffect : Visual
{
    private const int AboveGround = -10;

    /// <summary>Factor for the colours of everything below, and colour of the layer that is drawn over it.</summary>
    private static readonly SKColor Moonlight = new(0xb0, 0xb4, 0xe8);
    private static readonly SKColor Blue = new(0x4a, 0x58, 0xb0, 90);

    /// <summary>Both colours combined, for the foreground layers.</summary>
    private static readonly SKColor Night = new(0x8c, 0x94, 0xd4);

    [Inject] private readonly Surroundings around = null!;

    private float darkness;

    public StarryNightEffect() => Order = AboveGround;

    public override SKRect Bounds => new(-1e6f, -1e6f, 1e6f, 1e6f);

    protected override void OnStarted()
    {
        var view = Game.Display.Camera?.View ?? default;
        GameObject.WorldPosition = new(view.MidX, view.MidY);
        GameObject.Add(new GameObject("Stars", new Particles("effects/star", "effects/spark")
        {
            Order = AboveGround + 1,
            Burst = 60,
            Area = new(view.Width, view.Height),
            Life = (1, 1.6f),
            Size = (0.4f, 1.3f),
            Turn = (0, 70),
            Spin = (-30, 30),
            EndScale = 0.5f,
        }));
        Game.Sounds.Play("stars");
        _ = Run(async () =>
        {
            await Tween(0.25, t => Darken(t));
            await Seconds(0.7);
            await Tween(0.5, t => Darken(1 - t));
            GameObject.Destroy();
        });
    }

    protected override void OnDestroyed() => Darken(0);

    protected override void Draw(SKCanvas canvas)
    {
        var window = canvas.LocalClipBounds;
        var light = new SKColor(Dim(Moonlight.Red), Dim(Moonlight.Green), Dim(Moonlight.Blue));
        using var dusk = new SKPaint { Color = light, BlendMode = SKBlendMode.Multiply };
        canvas.DrawRect(window, dusk);
        using var veil = new SKPaint { Color = Blue.WithAlpha((byte)(Blue.Alpha * darkness)) };
        canvas.DrawRect(window, veil);
    }

    private void Darken(float share)
    {
        darkness = share;
        around.Tint(new SKColor(Dim(Night.Red), Dim(Night.Green), Dim(Night.Blue)));
    }

    private byte Dim(byte colour) => (byte)(255 - (255 - colour) * darkness);
}
