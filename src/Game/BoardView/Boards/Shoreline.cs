using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// The land of a map below its squares: plain land that lies around them, and foam and shallow water round all of it, in one even
/// ring.
/// </summary>
internal sealed class Shoreline : Visual
{
    /// <summary>How far the deeper water reaches. From there on the surf comes and goes.</summary>
    public const float Reach = 22;

    private const float RippleReach = 19;

    /// <summary>Of one bow of the foam.</summary>
    private const float BowRadius = 10.5f;

    private const float BowDistance = 16;

    private const float WetWidth = 9;

    /// <summary>Of every bend of the shore, at least.</summary>
    private const float Softness = 24;

    private const float CrestWidth = 3;

    private const float DuneSoftness = 50;

    /// <summary>How far the flat part of plain land reaches from its edge, before the dunes begin.</summary>
    private const float FlatWidth = 64;

    /// <summary>Smaller pieces of a dune between boards are flat.</summary>
    private const float LeastDune = 60;

    /// <summary>The shadow that a board throws on plain land.</summary>
    private static readonly SKPoint ShadowShift = new(8, 6);

    private static readonly float[] RippleDashes = [70, 40, 24, 90, 110, 60, 16, 46];

    private static readonly SKColor Shadow = new(0x7a, 0x35, 0x30, 0x4c);

    private readonly Shore shore;
    private readonly SKPath boards;
    private readonly SKPath all;

    /// <summary>Found when they are first drawn.</summary>
    private readonly Lazy<SKPath> dunes;
    private SKPath? foam;
    private SKPath? ripples;

    /// <param name="shore">How it looks.</param>
    /// <param name="boards">The shape of the squares.</param>
    /// <param name="plain">The pieces of plain land; they are disposed.</param>
    public Shoreline(Shore shore, SKPath boards, IEnumerable<SKPath> plain)
    {
        (this.shore, this.boards) = (shore, boards);
        using var union = new SKPath.OpBuilder();
        foreach (var piece in plain)
        {
            union.Add(piece, SKPathOp.Union);
            piece.Dispose();
        }
        using var sheets = new SKPath();
        if (!union.Resolve(sheets)) sheets.Reset();
        using var joined = boards.Op(sheets, SKPathOp.Union) ?? new SKPath(boards);
        all = Outline.Soften(joined, Softness);
        dunes = new Lazy<SKPath>(MakeDunes);
        Still = true;
    }

    /// <summary>The water in it, when other land lies around; null when it lies in the water.</summary>
    public SKPath? Ponds { get; set; }

    /// <summary>All land, with and without squares.</summary>
    public SKPath Land => all;

    public override SKRect Bounds => SKRect.Inflate(all.Bounds, Reach, Reach);

    protected override void Draw(SKCanvas canvas)
    {
        if (Ponds is not null) Ring(canvas, all, CrestWidth, shore.Crest);
        else DrawWater(canvas);
        Game.Display.Breathe();
        DrawLand(canvas);
        if (Ponds is not null) DrawPonds(canvas, Ponds);
    }

    protected override void Destroyed()
    {
        boards.Dispose();
        Ponds?.Dispose();
        foam?.Dispose();
        ripples?.Dispose();
        if (dunes.IsValueCreated) dunes.Value.Dispose();
        all.Dispose();
    }

    private void DrawWater(SKCanvas canvas)
    {
        Ring(canvas, all, Reach, shore.Shallow);
        DrawRipples(canvas);
        using var paint = new SKPaint { IsAntialias = true, Color = shore.Foam };
        canvas.DrawPath(foam ??= MakeFoam(), paint);
    }

    private void DrawPonds(SKCanvas canvas, SKPath ponds)
    {
        Ring(canvas, ponds, WetWidth / 2, shore.Wet);
        using var paint = new SKPaint { IsAntialias = true, Color = shore.Surf };
        canvas.DrawPath(ponds, paint);
        canvas.Save();
        canvas.ClipPath(ponds, SKClipOperation.Intersect, true);
        Ring(canvas, ponds, WetWidth, shore.Shallow);
        Ring(canvas, ponds, WetWidth / 3, shore.Foam);
        canvas.Restore();
    }

    private SKPath MakeDunes()
    {
        using var high = Outline.Widen(all, -FlatWidth);
        using var soft = Outline.Soften(high, DuneSoftness);
        using var seen = soft.Op(boards, SKPathOp.Difference) ?? new SKPath(soft);
        using var core = Outline.Widen(seen, -LeastDune / 2);
        // Wide enough to reach below the boards again.
        using var large = Outline.Widen(core, LeastDune);
        return large.Op(soft, SKPathOp.Intersect) ?? new SKPath(soft);
    }

    private static void Ring(SKCanvas canvas, SKPath around, float reach, SKColor colour)
    {
        using var pen = new SKPaint
        {
            IsAntialias = true,
            Style = SKPaintStyle.Stroke,
            StrokeWidth = 2 * reach,
            StrokeJoin = SKStrokeJoin.Round,
            Color = colour,
        };
        canvas.DrawPath(around, pen);
    }

    /// <summary>Loose lines in the shallow water.</summary>
    private void DrawRipples(SKCanvas canvas)
    {
        ripples ??= Outline.Widen(all, RippleReach);
        using var dashes = SKPathEffect.CreateDash(RippleDashes, 0);
        using var pen = new SKPaint
        {
            IsAntialias = true,
            Style = SKPaintStyle.Stroke,
            StrokeWidth = 2,
            StrokeCap = SKStrokeCap.Round,
            Color = shore.Ripple,
            PathEffect = dashes,
        };
        canvas.DrawPath(ripples, pen);
    }

    /// <summary>Round bows side by side, half of each below the land. None is as large as the next.</summary>
    private SKPath MakeFoam()
    {
        using var bows = new SKPathBuilder { FillType = SKPathFillType.Winding };
        using var measure = new SKPathMeasure(all, true);
        do
        {
            var count = (int)MathF.Max(1, MathF.Round(measure.Length / BowDistance));
            for (var i = 0; i < count; i++)
            {
                var place = measure.GetPosition(measure.Length * i / count);
                // The foam swells and thins along the shore.
                var swell = Noise.At(place.X / 90, place.Y / 90);
                bows.AddCircle(place.X, place.Y, BowRadius * (0.7f + swell * 0.5f + (i & 1) * 0.12f));
            }
        }
        while (measure.NextContour());
        return bows.Detach();
    }

    private void DrawLand(SKCanvas canvas)
    {
        canvas.Save();
        canvas.ClipPath(all, SKClipOperation.Intersect, true);
        DrawGround(canvas);
        canvas.Translate(ShadowShift);
        using var shadow = new SKPaint { IsAntialias = true, Color = Shadow };
        canvas.DrawPath(boards, shadow);
        canvas.Restore();
    }

    private void DrawGround(SKCanvas canvas)
    {
        canvas.DrawColor(shore.Flat);
        Game.Display.Breathe();
        // The dunes lie on the flat land like another sheet of paper.
        Ring(canvas, dunes.Value, CrestWidth, shore.Crest);
        using var paint = new SKPaint { IsAntialias = true, Color = shore.Dune };
        canvas.DrawPath(dunes.Value, paint);
        var marks = Game.Content.Get<Picture>(shore.Land + "land-marks");
        var seen = canvas.LocalClipBounds;
        for (var y = MathF.Floor(seen.Top / Expanse.Repeat.Height) * Expanse.Repeat.Height; y < seen.Bottom; y += Expanse.Repeat.Height)
        {
            for (var x = MathF.Floor(seen.Left / Expanse.Repeat.Width) * Expanse.Repeat.Width; x < seen.Right; x += Expanse.Repeat.Width)
            {
                canvas.Save();
                canvas.Translate(x, y);
                marks.Draw(canvas);
                canvas.Restore();
            }
        }
        if (Ponds is null) Ring(canvas, all, WetWidth, shore.Wet);
    }
}
