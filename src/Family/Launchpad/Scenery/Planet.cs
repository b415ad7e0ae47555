using SkiaSharp;

namespace Pawnhollow.Family;

/// <summary>A small planet at dusk, the background of the apps hub. Its waves turn with it.</summary>
public sealed class Planet() : Backdrop("Planet")
{
    /// <summary>Angle between two points of the surf along the edge, in degrees.</summary>
    private const float Surf = 2.25f;

    /// <summary>How far every second point of the surf reaches out, and the others in.</summary>
    private const float SurfHeight = 4;

    private const float Halo = 26;

    /// <summary>Rows of waves: depth below the edge, length of a wave, and angle from one wave to the next, in degrees.</summary>
    private static readonly (float Depth, float Length, float Gap)[] Swell =
        [(40, 5.6f, 10), (86, 4, 9), (132, 6, 12), (178, 4.6f, 10), (224, 5, 12), (280, 6, 15), (346, 5, 12), (420, 8, 18), (510, 7, 20), (610, 10, 24)];

    private static readonly SKColor[] Dusk = [new(0x5b, 0x7f, 0xb0), new(0xa9, 0xa3, 0xcc), new(0xf3, 0xbf, 0xa8), new(0xfb, 0xdc, 0xb4)];
    private static readonly SKColor[] Sea = [new(0x8f, 0xdc, 0xcc), new(0x57, 0xb0, 0xb4), new(0x2f, 0x7f, 0x92)];
    private static readonly float[] SeaEnds = [0, 0.35f, 1];
    private static readonly SKColor Foam = new(0xff, 0xfd, 0xf4);
    private static readonly SKColor Light = new(0xe9, 0xfb, 0xf4, 0x99);
    private static readonly SKColor Air = new(0xff, 0xf3, 0xd8, 0x40);

    /// <summary>Visible part of the planet to each side of its highest point, in degrees.</summary>
    private const float Seen = 48;

    /// <summary>Cached paths of what turns with the planet: the surf along its edge, and the waves.</summary>
    private (SKPath Rim, SKPath Waves)? lines;
    private (float, float) linesFor;

    /// <summary>Distance from the upper edge of this element to the highest point of the planet.</summary>
    public float Top { get; set => Set(ref field, value); } = 392;

    public float Radius { get; set => Set(ref field, value); } = 960;

    /// <summary>Rotation in degrees, clockwise.</summary>
    public float Angle { get; set; }

    protected override void OnDestroyed()
    {
        Forget();
        base.OnDestroyed();
    }

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        base.Draw(canvas, box, opacity);
        if (canvas.TryRecord(canvas.LocalClipBounds, HashCode.Combine(Angle, Radius, Top))) return;
        if (lines is null || linesFor != (Angle, Radius))
        {
            Forget();
            (lines, linesFor) = ((MakeRim(), MakeWaves()), (Angle, Radius));
        }
        canvas.Translate(box.MidX, box.Top + Top + Radius);
        using var paint = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeCap = SKStrokeCap.Round, StrokeJoin = SKStrokeJoin.Round };
        (paint.Color, paint.StrokeWidth) = (Light, 3);
        canvas.DrawPath(lines.Value.Waves, paint);
        (paint.Color, paint.StrokeWidth) = (Foam, 7);
        canvas.DrawPath(lines.Value.Rim, paint);
    }

    protected override void Paint(SKCanvas canvas, SKRect box)
    {
        var edge = canvas.LocalClipBounds;
        var middle = new SKPoint(box.MidX, box.Top + Top + Radius);
        using var paint = new SKPaint { IsAntialias = true, IsDither = true };
        using var dusk = SKShader.CreateLinearGradient(new(0, box.Top), new(0, box.Bottom), Dusk, SKShaderTileMode.Clamp);
        paint.Shader = dusk;
        canvas.DrawRect(edge, paint);
        (paint.Shader, paint.Color) = (null, Air);
        canvas.DrawCircle(middle, Radius + Halo, paint);
        using var sea = SKShader.CreateRadialGradient(new(middle.X, middle.Y - 0.96f * Radius), 1.24f * Radius, Sea, SeaEnds, SKShaderTileMode.Clamp);
        (paint.Shader, paint.Color) = (sea, SKColors.White);
        canvas.DrawCircle(middle, Radius, paint);
    }

    private SKPath MakeRim()
    {
        using var path = new SKPathBuilder();
        var first = (int)MathF.Floor((-Seen - Angle) / Surf);
        for (var i = first; i * Surf + Angle < Seen; i++)
        {
            var point = At(i * Surf + Angle, Radius + (i % 2 == 0 ? SurfHeight : -SurfHeight));
            if (i == first) path.MoveTo(point);
            else path.LineTo(point);
        }
        return path.Detach();
    }

    private SKPath MakeWaves()
    {
        using var path = new SKPathBuilder();
        foreach (var (depth, length, gap) in Swell)
        {
            var radius = Radius - depth;
            for (var i = (int)MathF.Floor((-Seen - Angle - depth) / gap); i * gap + depth + Angle < Seen; i++)
            {
                var angle = i * gap + depth + Angle;
                path.MoveTo(At(angle, radius));
                path.ArcTo(SKRect.Create(-radius, -radius, 2 * radius, 2 * radius), angle - 90, length, false);
            }
        }
        return path.Detach();
    }

    private void Forget()
    {
        lines?.Rim.Dispose();
        lines?.Waves.Dispose();
        lines = null;
    }

    /// <summary>Returns a point on a circle around the middle; 0 degrees is at the top.</summary>
    private static SKPoint At(float angle, float radius)
    {
        var (sine, cosine) = MathF.SinCos(angle * MathF.PI / 180);
        return new SKPoint(sine * radius, -cosine * radius);
    }
}
