using SkiaSharp;

namespace Pawnhollow;

/// <summary>The land of a map below its squares: plain land that lies around them, and foam and shallow water round all of it.</summary>
public sealed class Shoreline : Visual
{
    /// <summary>How far the deeper water reaches. From there on the surf comes and goes.</summary>
    public const float Reach = 18;

    /// <summary>The least radius of the bends between shallow and deeper water.</summary>
    private const float ReachSoftness = 20;

    private const float RippleReach = 15;

    private const float WetWidth = 9;

    /// <summary>How much of the wet ground the foam covers.</summary>
    private const float FoamWidth = 9;

    /// <summary>The least radius of the bends of the shore.</summary>
    private const float Softness = 24;

    private const float CrestWidth = 3;

    private const float DuneSoftness = 50;

    /// <summary>How far the flat part of plain land reaches from its edge, before the dunes begin.</summary>
    private const float FlatWidth = 64;

    /// <summary>Dunes run on across ponds that are smaller than this, in square pixels.</summary>
    private const float MinPond = 200 * 200;

    /// <summary>Smaller pieces of a dune between boards are flat.</summary>
    private const float MinDune = 60;

    /// <summary>The shadow that a board throws on plain land.</summary>
    private static readonly SKPoint ShadowShift = new(8, 6);

    private static readonly SKPoint FoamShadowShift = new(1.5f, 3);

    /// <summary>What one sees on a pond, which lies still.</summary>
    private static readonly string[] Ripples = ["water-glints", "water-waves-1", "water-waves-2", "water-waves-3"];

    private static readonly float[] RippleDashes = [70, 40, 24, 90, 110, 60, 16, 46];

    private readonly ShoreColours shore;
    private readonly SKPath boards;
    private readonly SKPath all;

    /// <summary>Found when they are first drawn.</summary>
    private readonly Lazy<SKPath> dunes;
    private SKPath? foam;
    private SKPath? ripples;

    /// <param name="shore">How it looks.</param>
    /// <param name="boards">The shape of the squares.</param>
    /// <param name="land">All land below and around them; it is disposed.</param>
    public Shoreline(ShoreColours shore, SKPath boards, SKPath land)
    {
        (this.shore, this.boards) = (shore, boards);
        using (land)
        {
            using var joined = boards.Op(land, SKPathOp.Union) ?? new SKPath(boards);
            all = PathGeometry.RoundCorners(joined, Softness);
        }
        using var wide = PathGeometry.Offset(all, Reach + ReachSoftness);
        Shallows = PathGeometry.Offset(wide, -ReachSoftness);
        dunes = new Lazy<SKPath>(MakeDunes);
        IsStatic = true;
    }

    /// <summary>The water in it, when other land lies around; null when it lies in the water.</summary>
    public SKPath? Ponds { get; set; }

    /// <summary>All land, with and without squares.</summary>
    public SKPath Land => all;

    /// <summary>All land with the shallow water around it.</summary>
    public SKPath Shallows { get; }

    /// <summary>A pond may reach beyond all land that has squares.</summary>
    public override SKRect Bounds =>
        Ponds is null ? Shallows.Bounds : SKRect.Union(Shallows.Bounds, SKRect.Inflate(Ponds.Bounds, WetWidth, WetWidth));

    protected override void Draw(SKCanvas canvas)
    {
        if (Ponds is not null) Ring(canvas, all, CrestWidth, shore.Crest);
        else DrawWater(canvas);
        Game.Display.RefreshCover();
        DrawLand(canvas);
        if (Ponds is not null) DrawPonds(canvas, Ponds);
        else DrawFoam(canvas);
    }

    protected override void OnDestroyed()
    {
        boards.Dispose();
        Ponds?.Dispose();
        foam?.Dispose();
        ripples?.Dispose();
        if (dunes.IsValueCreated) dunes.Value.Dispose();
        Shallows.Dispose();
        all.Dispose();
    }

    private void DrawWater(SKCanvas canvas)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = shore.Shallow };
        canvas.DrawPath(Shallows, paint);
        DrawRipples(canvas);
    }

    private void DrawFoam(SKCanvas canvas)
    {
        foam ??= Foam.Around(all);
        using var paint = new SKPaint { IsAntialias = true, Color = shore.FoamShadow };
        canvas.Save();
        canvas.ClipPath(all, SKClipOperation.Intersect, true);
        canvas.Translate(FoamShadowShift);
        canvas.DrawPath(foam, paint);
        canvas.Restore();
        paint.Color = shore.Foam;
        canvas.DrawPath(foam, paint);
    }

    private void DrawPonds(SKCanvas canvas, SKPath ponds)
    {
        Ring(canvas, ponds, WetWidth / 2, shore.Wet);
        using var paint = new SKPaint { IsAntialias = true, Color = shore.Surf };
        canvas.DrawPath(ponds, paint);
        canvas.Save();
        canvas.ClipPath(ponds, SKClipOperation.Intersect, true);
        if (shore.Water is not null)
        {
            foreach (var waves in Ripples) Cover(canvas, Game.Content.Get<Picture>(shore.Water + waves));
        }
        Ring(canvas, ponds, WetWidth, shore.Shallow);
        Ring(canvas, ponds, WetWidth / 3, shore.Foam);
        canvas.Restore();
    }

    private SKPath MakeDunes()
    {
        using var whole = PathGeometry.FillSmallHoles(all, MinPond);
        using var high = PathGeometry.Offset(whole, -FlatWidth);
        using var soft = PathGeometry.RoundCorners(high, DuneSoftness);
        using var seen = soft.Op(boards, SKPathOp.Difference) ?? new SKPath(soft);
        using var core = PathGeometry.Offset(seen, -MinDune / 2);
        // Wide enough to reach below the boards again, and to leave no crack between two of them.
        using var wide = PathGeometry.Offset(core, MinDune + DuneSoftness);
        using var large = PathGeometry.Offset(wide, -DuneSoftness);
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
        ripples ??= PathGeometry.Offset(Shallows, RippleReach - Reach);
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

    private void DrawLand(SKCanvas canvas)
    {
        canvas.Save();
        canvas.ClipPath(all, SKClipOperation.Intersect, true);
        DrawGround(canvas);
        canvas.Translate(ShadowShift);
        using var shadow = new SKPaint { IsAntialias = true, Color = shore.Shadow };
        canvas.DrawPath(boards, shadow);
        canvas.Restore();
    }

    private void DrawGround(SKCanvas canvas)
    {
        canvas.DrawColor(shore.Flat);
        Game.Display.RefreshCover();
        if (Ponds is null) DrawDunes(canvas);
        Cover(canvas, Game.Content.Get<Picture>(shore.Land + "land-marks"));
        if (Ponds is null) Ring(canvas, all, FoamWidth + WetWidth, shore.Wet);
    }

    /// <summary>They lie on the flat land like another sheet of paper. Between boards in the middle of land there is no room for them.</summary>
    private void DrawDunes(SKCanvas canvas)
    {
        Ring(canvas, dunes.Value, CrestWidth, shore.Crest);
        using var paint = new SKPaint { IsAntialias = true, Color = shore.Dune };
        canvas.DrawPath(dunes.Value, paint);
    }

    /// <summary>Repeats a picture over all that is seen.</summary>
    private static void Cover(SKCanvas canvas, Picture marks)
    {
        var seen = canvas.LocalClipBounds;
        for (var y = MathF.Floor(seen.Top / BackgroundGround.Repeat.Height) * BackgroundGround.Repeat.Height; y < seen.Bottom; y += BackgroundGround.Repeat.Height)
        {
            for (var x = MathF.Floor(seen.Left / BackgroundGround.Repeat.Width) * BackgroundGround.Repeat.Width; x < seen.Right; x += BackgroundGround.Repeat.Width)
            {
                canvas.Save();
                canvas.Translate(x, y);
                marks.Draw(canvas);
                canvas.Restore();
            }
        }
    }
}
