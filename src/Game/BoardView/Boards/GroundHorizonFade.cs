using SkiaSharp;

namespace Pawnhollow;

/// <summary>Blends dunes and cells into open land before the horizon, where a board would otherwise end like the edge of a table.</summary>
/// <param name="shape">Outline of the area to fade. It is disposed with this visual.</param>
/// <param name="colour">Colour of the open land.</param>
/// <param name="sides">The part of the area that holds the front sides of the cells. It is disposed, too.</param>
internal sealed class GroundHorizonFade(SKPath shape, SKColor colour, SKPath? sides = null) : Visual
{
    /// <summary>Distances below the horizon, in reference pixels, at which the area begins to show and is fully visible.</summary>
    private static readonly (float From, float To) Fading = (56, 110);

    /// <summary>Margin that also covers the front sides of the cells and their shadow, in pixels.</summary>
    private static readonly SKRect Around = new(3, 3, 11, 24);

    /// <summary>
    /// Distance by which the fade reaches further down on the front sides than on the ground, in pixels: half a cell. Otherwise the side of
    /// a faded cell would remain as a lone strip.
    /// </summary>
    private const float SideReach = Units.CellDepth * Units.PixelsPerUnit / 2;

    [Inject(Optional = true)] private readonly Horizon? horizon = null;

    private RenderCache<(float Line, float Opacity)>? cache;
    private bool endsAtCoast;

    protected override void OnCreated() => Order = BoardLayer.Edges.SortingOrder + 1;

    public override SKRect Bounds => shape.Bounds;

    /// <summary>Creates the fade for the cells of a board.</summary>
    /// <param name="cells">Cells to fade.</param>
    /// <param name="others">Cells of other boards. The fade must cover neither them nor the shadow beside them.</param>
    /// <param name="colour">Colour of the open land.</param>
    public static GroundHorizonFade FromCells(IReadOnlyCollection<Cell> cells, IEnumerable<Cell> others, SKColor colour)
    {
        using var own = Squares(cells, default);
        using var wide = Squares(cells, Around);
        using var beside = Squares(others, new SKRect(0, 0, Around.Right, 0));
        using var edge = wide.Op(beside, SKPathOp.Difference) ?? new SKPath();
        // Leave the lower edge of the cells to the sides, which are visible below the round corners.
        using var surface = Squares(cells, new SKRect(0, LandEdges.CornerRadius, 0, -LandEdges.CornerRadius));
        return new GroundHorizonFade(own.Op(edge, SKPathOp.Union) ?? new SKPath(own), colour, edge.Op(surface, SKPathOp.Difference));
    }

    private static SKPath Squares(IEnumerable<Cell> cells, SKRect around)
    {
        using var squares = new SKPathBuilder { FillType = SKPathFillType.Winding };
        foreach (var cell in cells)
        {
            var square = PathGeometry.Square(cell);
            squares.AddRect(new SKRect(
                square.Left - around.Left, square.Top - around.Top, square.Right + around.Right, square.Bottom + around.Bottom));
        }
        return squares.Detach();
    }

    protected override bool IsRecordable => true;

    protected override void Draw(SKCanvas canvas)
    {
        if (horizon?.HorizonY is not { } line || Game.Display.Camera is not { } camera) return;
        var scale = camera.View.Height * Units.PixelsPerUnit / Units.ReferenceSize.Y;
        var top = -line * Units.PixelsPerUnit;
        var (from, to) = (top + Fading.From * scale, top + Fading.To * scale);
        var strip = new SKRect(Bounds.Left, top, Bounds.Right, to + SideReach);
        if (canvas.QuickReject(strip) || !strip.IntersectsWith(Bounds)) return;
        if (!endsAtCoast) EndAtCoast();
        cache ??= new(Game.Display);
        cache.Draw(canvas, strip, (line, Opacity), target => Paint(target, strip, from, to));
    }

    protected override void OnDestroyed()
    {
        cache?.Dispose();
        sides?.Dispose();
        shape.Dispose();
    }

    /// <summary>
    /// Clips the fade at the coast, because some cells and their front sides hang over the sea. Must run before the first use and not at the
    /// creation: the shorelines do not exist yet then.
    /// </summary>
    private void EndAtCoast()
    {
        endsAtCoast = true;
        var shorelines = GameObject.Scene.All<Shoreline>().ToArray();
        // Only the fade of cells has sides. That of open land ends at the coast already.
        if (sides is null || shorelines.Length == 0) return;
        (shape, sides) = (OnLand(shape), OnLand(sides));

        SKPath OnLand(SKPath area)
        {
            using (area) return PathGeometry.Union(shorelines.Select(line => area.Op(line.Land, SKPathOp.Intersect)).OfType<SKPath>());
        }
    }

    private void Paint(SKCanvas canvas, SKRect strip, float from, float to)
    {
        canvas.Save();
        canvas.ClipRect(strip);
        Cover(shape, 0);
        if (sides is not null) Cover(sides, SideReach);
        canvas.Restore();

        void Cover(SKPath area, float reach)
        {
            SKColor[] colours = [colour.WithAlpha((byte)(255 * Opacity)), colour.WithAlpha(0)];
            using var fade = SKShader.CreateLinearGradient(new(0, from + reach), new(0, to + reach), colours, SKShaderTileMode.Clamp);
            using var paint = new SKPaint { Shader = fade, IsAntialias = true };
            canvas.DrawPath(area, paint);
        }
    }
}
