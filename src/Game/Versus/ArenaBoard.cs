using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// The board of a match as a thick sheet that lies on the land of its arena. While one still chooses, it is small; it grows when the
/// match begins.
/// </summary>
public sealed class ArenaBoard : Component
{
    private const int Side = 8;

    /// <summary>The middle of the board, where it lies in a match.</summary>
    public static readonly Vector2 Middle = new(Side / 2f, Side / 2f * Units.CellDepth);

    /// <summary>Its corners are round within this.</summary>
    private const float Corner = 0.25f;

    private readonly TileMap squares = new() { Order = BoardLayer.Ground.SortingOrder };
    private readonly TileMap edges = new() { Order = BoardLayer.Edges.SortingOrder };

    /// <summary>The part of the world that it covers whole, inside its round corners.</summary>
    public SKRect Covered
    {
        get
        {
            var (from, size) = (GameObject.WorldPosition + new Vector2(Corner) * GameObject.Scale, 2 * (Middle - new Vector2(Corner)) * GameObject.Scale);
            return SKRect.Create(from.X, from.Y, size.X, size.Y);
        }
    }

    /// <summary>Paints it in the squares of a place.</summary>
    public void Paint(BoardCellTile tile)
    {
        for (var y = 0; y < Side; y++)
        {
            for (var x = 0; x < Side; x++)
            {
                // The corner to the left of white is dark.
                var pictures = (x + y) % 2 == 0 ? tile.BlackTiles : tile.WhiteTiles;
                squares[new Cell(x, y)] = new Tile(Game.Content.Get<Picture>(CellHash.Pick(pictures, new Cell(x, y))));
            }
        }
        // Each piece of the edge lies on a corner between four squares, which is the upper left one of the square that names it.
        for (var y = -1; y < Side; y++)
        {
            for (var x = 0; x <= Side; x++)
            {
                var shape = string.Concat(LandEdges.Around.Select(step => IsLand(new Cell(x, y) + step) ? '1' : '0'));
                edges[new Cell(x, y)] = LandEdges.HasShore(shape) ? new Tile(Game.Content.Get<Picture>($"{tile.Edges}{tile.ShoreNames}{shape}")) : null;
            }
        }
    }

    /// <summary>Brings it to another place, with its middle there, and to another size.</summary>
    public async Task Glide(Vector2 middle, float size, double seconds)
    {
        var (from, before) = (GameObject.Position, GameObject.Scale.X);
        var to = middle - Middle * size;
        if (seconds > 0) await Tween(seconds, Ease.QuadInOut, t => Stand(Vector2.Lerp(from, to, t), float.Lerp(before, size, t)));
        Stand(to, size);
    }

    protected override void OnCreated()
    {
        GameObject.Add(new GameObject("Shadow", new Shadow { Order = BoardLayer.Ground.SortingOrder - 1 }));
        GameObject.Add(new GameObject("Squares", squares));
        GameObject.Add(new GameObject("Edges", edges) { Position = new(-0.5f, 0.5f * Units.CellDepth) });
    }

    private static bool IsLand(Cell cell) => cell is { X: >= 0 and < Side, Y: >= 0 and < Side };

    private void Stand(Vector2 place, float size) => (GameObject.Position, GameObject.Scale) = (place, new Vector2(size));

    /// <summary>The sheet throws it to the right, away from the sun.</summary>
    private sealed class Shadow : Visual
    {
        private static readonly SKSize Sheet = new(Side * Units.PixelsPerUnit, Side * Units.CellDepth * Units.PixelsPerUnit);
        private static readonly SKRect Place = SKRect.Create(6, 10 - Sheet.Height, Sheet.Width + 2, Sheet.Height + 18);

        public Shadow() => IsStatic = true;

        public override SKRect Bounds => Place;

        protected override void Draw(SKCanvas canvas)
        {
            using var paint = new SKPaint { Color = new SKColor(0x7a, 0x35, 0x30, 70), IsAntialias = true };
            canvas.DrawRoundRect(Place, 14, 14, paint);
        }
    }
}
