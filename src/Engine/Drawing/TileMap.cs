using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Pictures on the cells of a grid, each drawn from the upper left corner of its cell. The lower left corner of cell 0,0 is at the position
/// of the object; x grows to the right, y upwards.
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
    private SKRect pictureBounds = new(0, 0, Width, Depth);
    private int measuredPictures;

    public TileMap() => IsStatic = true;

    public int Count => tiles.Count;

    public IEnumerable<Cell> Cells => tiles.Keys;

    public override SKRect Bounds => tiles.Count == 0 ? SKRect.Empty : SKRect.Union(Around(lowest), Around(highest));

    /// <summary>The tile on a cell; null if it is empty.</summary>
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
            // The bounds never shrink when tiles are removed: slightly too large ones do no harm.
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
        var (left, top, right, bottom) = CellsReaching(part);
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
        var matrix = canvas.TotalMatrix;
        var (left, top, right, bottom) = CellsReaching(canvas.LocalClipBounds);
        var isUpright = matrix is { SkewX: 0, SkewY: 0, ScaleX: > 0, ScaleY: > 0 };
        for (var y = top; y >= bottom; y--)
        {
            for (var x = left; x <= right; x++)
            {
                if (!tiles.TryGetValue(new Cell(x, y), out var tile)) continue;
                canvas.SetMatrix(isUpright && tile.Turn == 0 ? Fit(matrix, tile, x, y) : Turn(matrix, tile, x, y));
                tile.Picture.Draw(canvas, Mix(tile.Tint), Opacity);
            }
        }
        canvas.SetMatrix(matrix);
    }

    /// <summary>Returns the range of cells whose pictures may reach into this area. Pictures can be larger than their cell.</summary>
    private (int Left, int Top, int Right, int Bottom) CellsReaching(SKRect part)
    {
        Measure();
        return (
            Math.Max((int)MathF.Floor((part.Left - pictureBounds.Right) / Width), lowest.X),
            Math.Min((int)MathF.Ceiling(-(part.Top - pictureBounds.Bottom) / Depth), highest.Y),
            Math.Min((int)MathF.Ceiling((part.Right - pictureBounds.Left) / Width), highest.X),
            Math.Max((int)MathF.Floor(-(part.Bottom - pictureBounds.Top) / Depth) - 1, lowest.Y));
    }

    /// <summary>
    /// Aligns each cell to whole pixels, so that neighbours meet without a gap or an overlap in a window of any size. Some cells are one
    /// pixel wider than others.
    /// </summary>
    private static SKMatrix Fit(in SKMatrix matrix, Tile tile, int x, int y)
    {
        var (left, width) = PixelSnapping.Span(matrix.TransX + x * Width * matrix.ScaleX, Width * matrix.ScaleX);
        var (top, depth) = PixelSnapping.Span(matrix.TransY - (y + 1) * Depth * matrix.ScaleY, Depth * matrix.ScaleY);
        return SKMatrix.CreateScaleTranslation(
            (tile.MirroredX ? -width : width) / Width, (tile.MirroredY ? -depth : depth) / Depth,
            tile.MirroredX ? left + width : left, tile.MirroredY ? top + depth : top);
    }

    private static SKMatrix Turn(in SKMatrix matrix, Tile tile, int x, int y) => matrix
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
        var around = pictureBounds;
        around.Offset(cell.X * Width, -(cell.Y + 1) * Depth);
        return around;
    }

    /// <summary>
    /// Measures how far the pictures reach beyond their cell. Done as late as possible, because their files are only read for this.
    /// </summary>
    private void Measure()
    {
        if (measuredPictures == pictures.Count) return;
        measuredPictures = pictures.Count;
        foreach (var picture in pictures) pictureBounds = SKRect.Union(pictureBounds, picture.Bounds);
    }
}
