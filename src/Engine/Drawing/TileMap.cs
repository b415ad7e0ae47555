using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Pictures on the squares of the grid, each drawn from the upper left corner of its square. The square 0,0 begins at the
/// place of the object and grows to the right and upwards.
/// </summary>
public sealed class TileMap : Visual
{
    private const float Width = Units.PixelsPerUnit;
    private const float Depth = Units.PixelsPerUnit * Units.CellDepth;

    private readonly Dictionary<Cell, Tile> tiles = [];
    private readonly HashSet<Picture> pictures = [];
    private readonly Cell[] changes = new Cell[32];
    private Cell lowest;
    private Cell highest;
    private SKRect reach = new(0, 0, Width, Depth);
    private int measured;

    public TileMap() => IsStatic = true;

    public int Count => tiles.Count;

    public IEnumerable<Cell> Cells => tiles.Keys;

    public override SKRect Bounds => tiles.Count == 0 ? SKRect.Empty : SKRect.Union(Around(lowest), Around(highest));

    /// <summary>Null where nothing lies.</summary>
    public Tile? this[Cell cell]
    {
        get => tiles.GetValueOrDefault(cell);
        set
        {
            if (this[cell] == value) return;
            if (tiles.Count == 0) (lowest, highest) = (cell, cell);
            if (value is null)
            {
                tiles.Remove(cell);
            }
            else
            {
                tiles[cell] = value;
                pictures.Add(value.Picture);
            }
            // The borders never come back: a little too wide does no harm.
            lowest = new Cell(Math.Min(lowest.X, cell.X), Math.Min(lowest.Y, cell.Y));
            highest = new Cell(Math.Max(highest.X, cell.X), Math.Max(highest.Y, cell.Y));
            changes[Version % changes.Length] = cell;
            Changed();
        }
    }

    public void Clear()
    {
        foreach (var cell in tiles.Keys.ToArray()) this[cell] = null;
    }

    internal override SKRect? ChangedSince(int version)
    {
        if (Version - version > changes.Length) return null;
        var all = Around(changes[version % changes.Length]);
        for (var i = version + 1; i < Version; i++) all = SKRect.Union(all, Around(changes[i % changes.Length]));
        return all;
    }

    internal override bool Intersects(SKRect part)
    {
        if (tiles.Count == 0) return false;
        var (left, top, right, bottom) = Reaching(part);
        for (var y = top; y >= bottom; y--)
        {
            for (var x = left; x <= right; x++)
            {
                if (tiles.ContainsKey(new Cell(x, y))) return true;
            }
        }
        return false;
    }

    protected internal override void Draw(SKCanvas canvas)
    {
        if (tiles.Count == 0) return;
        var place = canvas.TotalMatrix;
        var (left, top, right, bottom) = Reaching(canvas.LocalClipBounds);
        var isUpright = place is { SkewX: 0, SkewY: 0, ScaleX: > 0, ScaleY: > 0 };
        for (var y = top; y >= bottom; y--)
        {
            for (var x = left; x <= right; x++)
            {
                if (!tiles.TryGetValue(new Cell(x, y), out var tile)) continue;
                canvas.SetMatrix(isUpright && tile.Turn == 0 ? Fit(place, tile, x, y) : Turn(place, tile, x, y));
                tile.Picture.Draw(canvas, Mix(tile.Tint), Opacity);
            }
        }
        canvas.SetMatrix(place);
    }

    /// <summary>The squares whose pictures may reach into this part: they go over into the squares around them.</summary>
    private (int Left, int Top, int Right, int Bottom) Reaching(SKRect part)
    {
        Measure();
        return (
            Math.Max((int)MathF.Floor((part.Left - reach.Right) / Width), lowest.X),
            Math.Min((int)MathF.Ceiling(-(part.Top - reach.Bottom) / Depth), highest.Y),
            Math.Min((int)MathF.Ceiling((part.Right - reach.Left) / Width), highest.X),
            Math.Max((int)MathF.Floor(-(part.Bottom - reach.Top) / Depth) - 1, lowest.Y));
    }

    /// <summary>
    /// Every square fills whole pixels, though some may be one pixel wider than others. So neighbours meet exactly, without a
    /// gap and without lying on each other, in a window of any size.
    /// </summary>
    private static SKMatrix Fit(in SKMatrix place, Tile tile, int x, int y)
    {
        var (left, width) = PixelSnapping.Span(place.TransX + x * Width * place.ScaleX, Width * place.ScaleX);
        var (top, depth) = PixelSnapping.Span(place.TransY - (y + 1) * Depth * place.ScaleY, Depth * place.ScaleY);
        return SKMatrix.CreateScaleTranslation(
            (tile.MirroredX ? -width : width) / Width, (tile.MirroredY ? -depth : depth) / Depth,
            tile.MirroredX ? left + width : left, tile.MirroredY ? top + depth : top);
    }

    private static SKMatrix Turn(in SKMatrix place, Tile tile, int x, int y) => place
        .PreConcat(SKMatrix.CreateTranslation((x + 0.5f) * Width, -(y + 0.5f) * Depth))
        .PreConcat(SKMatrix.CreateRotationDegrees(-tile.Turn))
        .PreConcat(SKMatrix.CreateScale(tile.MirroredX ? -1 : 1, tile.MirroredY ? -1 : 1))
        .PreConcat(SKMatrix.CreateTranslation(-Width / 2, -Depth / 2));

    private SKColor Mix(SKColor colour) => colour == SKColors.White ? Tint : Tint == SKColors.White ? colour : new SKColor(
        (byte)(colour.Red * Tint.Red / 255), (byte)(colour.Green * Tint.Green / 255),
        (byte)(colour.Blue * Tint.Blue / 255), (byte)(colour.Alpha * Tint.Alpha / 255));

    private SKRect Around(Cell cell)
    {
        Measure();
        var around = reach;
        around.Offset(cell.X * Width, -(cell.Y + 1) * Depth);
        return around;
    }

    /// <summary>Finds out how far the pictures reach. They are asked as late as possible, since only then they have to be read.</summary>
    private void Measure()
    {
        if (measured == pictures.Count) return;
        measured = pictures.Count;
        foreach (var picture in pictures) reach = SKRect.Union(reach, picture.Bounds);
    }
}
