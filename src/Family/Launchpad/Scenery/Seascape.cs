using SkiaSharp;

namespace Pawnhollow.Family;

/// <summary>The sea under a wide sky. Only the waves are animated.</summary>
public sealed class Seascape() : Backdrop("Sea")
{
    /// <summary>Number of wave pictures, from far to near.</summary>
    private const int Waves = 12;

    /// <summary>Distance after which the picture of a row of waves repeats.</summary>
    private const float Around = 1280;

    /// <summary>Distance between two rows of waves at the horizon.</summary>
    private const float FarGap = 20;

    /// <summary>How much the distance between two rows has grown at the lower edge.</summary>
    private const float NearGap = 46;

    /// <summary>Amplitude of the waves' sway. No wave moves more than a pixel per ambient frame, so a low frame rate will do.</summary>
    private const float Sway = 9;

    private static readonly SKColor[] Air = [new(0xa9, 0xdc, 0xd6), new(0xf7, 0xec, 0xc9)];
    private static readonly SKColor Blue = new(0x57, 0xb0, 0xb4);

    /// <summary>Colour of the distant coast at both sides.</summary>
    private static readonly SKColor Coast = new(0x8f, 0xc0, 0xb4, 0xbf);

    /// <summary>Colour of the coast under snow.</summary>
    private static readonly SKColor WhiteCoast = new(0xdf, 0xe9, 0xf0, 0xbf);

    private static readonly SKColor[] Depth = [new(0x14, 0x50, 0x5f, 0x47), new(0x7f, 0xd0, 0xc4, 0x33), new(0xc9, 0xf2, 0xe2, 0x9e)];
    private static readonly float[] DepthEnds = [0, 0.35f, 1];

    private double drifted;

    /// <summary>Names of the pictures to load before the sea is shown.</summary>
    public static IEnumerable<string> Pictures { get; } =
        [.. Enumerable.Range(0, Waves).Select(WaveName), "apps/sea#cloud", "apps/sea#sun", "apps/sea#shoal"];

    /// <summary>Distance of the horizon from the upper edge.</summary>
    public float Horizon { get; set => Set(ref field, value); } = 262;

    /// <summary>How far everything is moved up, in canvas units.</summary>
    public float Lift { get; set => Set(ref field, value); }

    /// <summary>Position of the sun: share of the width, and distance from the upper edge.</summary>
    public (float Across, float Down) Sun { get; set => Set(ref field, value); } = (0.75f, 104);

    /// <summary>Whether to show the moon instead of the sun, and snow on the coast.</summary>
    public bool IsNight { get; set => Set(ref field, value); }

    /// <summary>Light water around islands: X and Y from the upper left corner, and the scale.</summary>
    public IReadOnlyList<SKPoint3> Shoals { get; set => Set(ref field, value); } = [];

    public SKColor SkyTop { get; private set => Set(ref field, value); } = Air[0];

    public SKColor SkyBottom { get; private set => Set(ref field, value); } = Air[1];

    public SKColor Water { get; private set => Set(ref field, value); } = Blue;

    /// <summary>Applies the colours of a season. Missing ones keep their defaults.</summary>
    public void ApplySeason(LaunchpadLook look)
    {
        var (top, bottom, water) = (look.SkyTop ?? Air[0], look.SkyBottom ?? Air[1], look.Sea ?? Blue);
        if ((top, bottom, water) != (SkyTop, SkyBottom, Water)) ChangeSoftly();
        (SkyTop, SkyBottom, Water) = (top, bottom, water);
        IsNight = look.Season == WinterFront.Season;
    }

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        base.Draw(canvas, box, opacity);
        var seen = canvas.LocalClipBounds;
        var (top, bottom) = (box.Top - Lift + Horizon + FarGap - 4, box.Bottom);
        if (Game.Display.IsAmbientFrame) drifted = GameObject.Time;
        for (var (y, row) = (top, 0); y < bottom; row++)
        {
            var near = (y - top) / (bottom - top);
            // Near waves are faster, and each one also sways.
            var drift = (float)((drifted * (3 + 9 * near) + Sway * Math.Sin(drifted * 0.3 + row)) % Around);
            var picture = Game.Content.Get<Picture>(WaveName((int)MathF.Round(near * (Waves - 1))));
            for (var x = seen.Left - Around + (drift + Around) % Around; x < seen.Right; x += Around)
            {
                canvas.Save();
                canvas.Translate(x, y);
                picture.Draw(canvas);
                canvas.Restore();
            }
            y += FarGap + NearGap * near;
        }
    }

    protected override void Paint(SKCanvas canvas, SKRect box)
    {
        box.Top -= Lift;
        var (edge, shore) = (canvas.LocalClipBounds, box.Top + Horizon);
        var (sky, sea) = (edge with { Bottom = shore }, edge with { Top = shore });
        using var paint = new SKPaint();
        PaintColumn(canvas, sky, column =>
        {
            using var shader = SKShader.CreateLinearGradient(new(0, box.Top), new(0, shore), [SkyTop, SkyBottom], SKShaderTileMode.Clamp);
            paint.Shader = shader;
            column.DrawPaint(paint);
        });
        Paint(canvas, IsNight ? "apps/sea#moon" : "apps/sea#sun", box.Left + Sun.Across * box.Width, box.Top + Sun.Down);
        Paint(canvas, "apps/sea#coast-left", edge.Left, shore, tint: IsNight ? WhiteCoast : Coast);
        Paint(canvas, "apps/sea#coast-right", edge.Right, shore, tint: IsNight ? WhiteCoast : Coast);
        PaintColumn(canvas, sea, column =>
        {
            column.Clear(Water);
            using var shader = SKShader.CreateLinearGradient(new(0, shore), new(0, box.Bottom), Depth, DepthEnds, SKShaderTileMode.Clamp);
            paint.Shader = shader;
            column.DrawPaint(paint);
        });
        canvas.ClipRect(sea);
        foreach (var shoal in Shoals) Paint(canvas, "apps/sea#shoal", box.Left + shoal.X, box.Top + shoal.Y, shoal.Z);
    }

    private static string WaveName(int wave) => $"apps/sea#wave-{wave}";
}
