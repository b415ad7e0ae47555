using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>The board of a match on the ground of its arena. Small while the player makes choices; grows when the match begins.</summary>
public sealed class ArenaBoard : Component
{
    private const int Side = 8;

    /// <summary>Centre of the board during a match.</summary>
    public static readonly Vector2 Middle = new(Side / 2f, Side / 2f * Units.CellDepth);

    /// <summary>Radius of the round corners.</summary>
    private const float Corner = 0.25f;

    private readonly TileMap squares = new() { Order = BoardLayer.Ground.SortingOrder };
    private readonly TileMap edges = new() { Order = BoardLayer.Edges.SortingOrder };

    /// <summary>The part of the world that it covers completely, without its round corners.</summary>
    public SKRect Covered
    {
        get
        {
            var (from, size) = (GameObject.WorldPosition + new Vector2(Corner) * GameObject.Scale, 2 * (Middle - new Vector2(Corner)) * GameObject.Scale);
            return SKRect.Create(from.X, from.Y, size.X, size.Y);
        }
    }

    /// <summary>Sets the tiles of an arena.</summary>
    public void Paint(BoardCellTile tile)
    {
        for (var y = 0; y < Side; y++)
        {
            for (var x = 0; x < Side; x++)
            {
                // The left corner on white's side is dark.
                var pictures = (x + y) % 2 == 0 ? tile.BlackTiles : tile.WhiteTiles;
                squares[new Cell(x, y)] = new Tile(Game.Content.Get<Picture>(CellHash.Pick(pictures, new Cell(x, y))));
            }
        }
        // Each edge tile covers a corner between four cells. Its cell is the one to the lower right of that corner.
        for (var y = -1; y < Side; y++)
        {
            for (var x = 0; x <= Side; x++)
            {
                var shape = string.Concat(LandEdges.Around.Select(step => IsLand(new Cell(x, y) + step) ? '1' : '0'));
                edges[new Cell(x, y)] = LandEdges.HasShore(shape) ? new Tile(Game.Content.Get<Picture>($"{tile.Edges}{tile.ShoreNames}{shape}")) : null;
            }
        }
    }

    /// <summary>Moves its centre to a position and changes its size.</summary>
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

    /// <summary>The shadow of the board, to the right and below.</summary>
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
