using SkiaSharp;

namespace Pawnhollow;

/// <summary>Draws the land below and around the cells of a map, with foam and shallow water around it, or with ponds in it.</summary>
public sealed class Shoreline : Visual
{
    /// <summary>Width of the shallow water, in pixels. The animated surf begins at its outer edge.</summary>
    public const float Reach = 18;

    /// <summary>Minimum radius of the bends between shallow and deeper water.</summary>
    private const float ReachSoftness = 20;

    private const float RippleReach = 15;

    private const float WetWidth = 9;

    /// <summary>Width of the wet ground that is covered by foam.</summary>
    private const float FoamWidth = 9;

    /// <summary>Minimum radius of the bends of the shore.</summary>
    private const float Softness = 24;

    private const float CrestWidth = 3;

    private const float DuneSoftness = 50;

    /// <summary>Width of the flat land between the shore and the dunes.</summary>
    private const float FlatWidth = 64;

    /// <summary>Dunes ignore ponds smaller than this, in square pixels.</summary>
    private const float MinPond = 200 * 200;

    /// <summary>Pieces of dunes narrower than this are left out, in pixels.</summary>
    private const float MinDune = 60;

    /// <summary>Offset of the shadow that boards cast on the land.</summary>
    private static readonly SKPoint ShadowShift = new(8, 6);

    private static readonly SKPoint FoamShadowShift = new(1.5f, 3);

    /// <summary>Pictures of the ripples on ponds. They don't move.</summary>
    private static readonly string[] Ripples = ["water-glints", "water-waves-1", "water-waves-2", "water-waves-3"];

    private static readonly float[] RippleDashes = [70, 40, 24, 90, 110, 60, 16, 46];

    private readonly ShoreColours shore;
    private readonly SKPath boards;
    private readonly SKPath all;

    /// <summary>Outline of the dunes. Created on first use, since that takes long.</summary>
    private readonly Lazy<SKPath> dunes;
    private SKPath? foam;
    private SKPath? ripples;

    /// <param name="shore">Colours and pictures of the shore.</param>
    /// <param name="boards">Outline of the cells. The shoreline disposes it.</param>
    /// <param name="land">Outline of all land below and around the cells. The constructor disposes it.</param>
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

    /// <summary>Outline of the ponds, if there is more land around; null if the land lies in the sea.</summary>
    public SKPath? Ponds { get; set; }

    /// <summary>Outline of all land, with and without cells.</summary>
    public SKPath Land => all;

    /// <summary>Outline of the land with the shallow water around it.</summary>
    public SKPath Shallows { get; }

    /// <summary>Includes the ponds, which can reach beyond the land.</summary>
    public override SKRect Bounds =>
        Ponds is null ? Shallows.Bounds : SKRect.Union(Shallows.Bounds, SKRect.Inflate(Ponds.Bounds, WetWidth, WetWidth));

    protected override void Draw(SKCanvas canvas)
    {
        if (Ponds is not null) DrawRing(canvas, all, CrestWidth, shore.Crest);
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
        DrawRing(canvas, ponds, WetWidth / 2, shore.Wet);
        using var paint = new SKPaint { IsAntialias = true, Color = shore.Surf };
        canvas.DrawPath(ponds, paint);
        canvas.Save();
        canvas.ClipPath(ponds, SKClipOperation.Intersect, true);
        if (shore.Water is not null)
        {
            foreach (var waves in Ripples) TilePicture(canvas, Game.Content.Get<Picture>(shore.Water + waves));
        }
        DrawRing(canvas, ponds, WetWidth, shore.Shallow);
        DrawRing(canvas, ponds, WetWidth / 3, shore.Foam);
        canvas.Restore();
    }

    private SKPath MakeDunes()
    {
        using var whole = PathGeometry.FillSmallHoles(all, MinPond);
        using var high = PathGeometry.Offset(whole, -FlatWidth);
        using var soft = PathGeometry.RoundCorners(high, DuneSoftness);
        using var seen = soft.Op(boards, SKPathOp.Difference) ?? new SKPath(soft);
        using var core = PathGeometry.Offset(seen, -MinDune / 2);
        // Widen the dunes again until they reach below the boards and leave no gap between two of them.
        using var wide = PathGeometry.Offset(core, MinDune + DuneSoftness);
        using var large = PathGeometry.Offset(wide, -DuneSoftness);
        return large.Op(soft, SKPathOp.Intersect) ?? new SKPath(soft);
    }

    private static void DrawRing(SKCanvas canvas, SKPath around, float reach, SKColor colour)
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

    /// <summary>Draws dashed lines in the shallow water.</summary>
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
        TilePicture(canvas, Game.Content.Get<Picture>(shore.Land + "land-marks"));
        if (Ponds is null) DrawRing(canvas, all, FoamWidth + WetWidth, shore.Wet);
    }

    /// <summary>
    /// Draws the dunes on the flat land. Not used with <see cref="Ponds"/>: boards in the middle of land leave no room for dunes.
    /// </summary>
    private void DrawDunes(SKCanvas canvas)
    {
        DrawRing(canvas, dunes.Value, CrestWidth, shore.Crest);
        using var paint = new SKPaint { IsAntialias = true, Color = shore.Dune };
        canvas.DrawPath(dunes.Value, paint);
    }

    /// <summary>Tiles a picture over the visible area.</summary>
    private static void TilePicture(SKCanvas canvas, Picture marks)
    {
        var seen = canvas.LocalClipBounds;
        for (var y = MathF.Floor(seen.Top / BackgroundGround.Repeat.Height) * BackgroundGround.Repeat.Height; y < seen.Bottom;
            y += BackgroundGround.Repeat.Height)
        {
            for (var x = MathF.Floor(seen.Left / BackgroundGround.Repeat.Width) * BackgroundGround.Repeat.Width; x < seen.Right;
                x += BackgroundGround.Repeat.Width)
            {
                canvas.Save();
                canvas.Translate(x, y);
                marks.Draw(canvas);
                canvas.Restore();
            }
        }
    }
}
