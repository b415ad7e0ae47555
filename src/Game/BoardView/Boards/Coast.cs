using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Where the land of all boards of a map ends. On each corner between four squares lies the piece of shore or cliff that fits
/// them, so that a designer only paints squares. It belongs to a board that has land there, and is hidden with it.
/// </summary>
internal sealed class Coast
{
    /// <summary>How far the ground of a board can be seen from the side, in pixels.</summary>
    private const float SideHeight = 15;

    private const float CornerRadius = 22;

    /// <summary>How far the beach reaches beyond the squares.</summary>
    private const float BankWidth = 44;

    /// <summary>Narrower bays are filled with sand.</summary>
    private const float BayWidth = 90;

    /// <summary>Below the edges, which it comes out of.</summary>
    private const int FootOrder = -70;

    /// <summary>The squares around a corner, which is the upper left one of the square that names it: as in the names of the pictures.</summary>
    private static readonly Cell[] Around = [new(-1, 1), new(0, 1), new(-1, 0), new(0, 0)];

    private readonly Dictionary<Cell, BoardRenderer> corners = [];
    private readonly List<BoardLayerRenderer> grounds = [];
    private readonly List<Thing> feet = [];
    private readonly List<IReadOnlyList<Vector2>> plain = [];

    public void Add(BoardLayerRenderer ground) => grounds.Add(ground);

    /// <summary>Adds land without squares, given by the points round it.</summary>
    public void Add(IReadOnlyList<Vector2> land) => plain.Add(land);

    /// <summary>Draws all edges of a board.</summary>
    public void Draw(BoardRenderer board)
    {
        foreach (var ground in grounds.Where(ground => ground.Board == board))
        {
            foreach (var cell in ground.Tiles.Keys) DrawAround(cell);
        }
        if (feet.Count == 0) DrawFeet();
    }

    /// <summary>Draws the edges anew after a square has changed.</summary>
    public void Refresh(Cell cell)
    {
        DrawAround(cell);
        foreach (var one in feet.Where(one => one.IsAlive)) one.Destroy();
        feet.Clear();
        foreach (var board in grounds.Select(ground => ground.Board)) board.Feet.Clear();
        DrawFeet();
    }

    private void DrawAround(Cell cell)
    {
        foreach (var step in Around) DrawCorner(cell - step);
        DrawFront(cell);
        DrawFront(cell + new Cell(0, 1));
    }

    private void DrawCorner(Cell corner)
    {
        var squares = Array.ConvertAll(Around, step => Land(corner + step));
        var first = Array.Find(squares, square => square is { Board.Edge: not BoardEdge.Front });
        if (corners.Remove(corner, out var before) && before != first?.Board) before.Edges[corner] = null;
        if (first is not var (board, ground)) return;
        corners[corner] = board;
        var shape = string.Concat(squares.Select(square => square is null ? '0' : '1'));
        board.Edges[corner] = shape == "1111" ? null : Picture(board, ground, $"{(board.Edge == BoardEdge.Cliff ? "cliff" : "shore")}-{shape}");
    }

    /// <summary>The side of a board that lies on land; it hangs below its lowest squares.</summary>
    private void DrawFront(Cell cell)
    {
        if (!HasFront(cell, out var board, out var ground)) return;
        // It is round only where nothing goes on beside it.
        var (left, right) = (GoesOn(-1), GoesOn(1));
        board.Fronts[cell - new Cell(0, 1)] = Picture(board, ground, left == right ? "front-middle" : left ? "front-right" : "front-left");

        bool GoesOn(int side) => HasFront(cell + new Cell(side, 0), out _, out _) || Land(cell + new Cell(side, -1)) is not null;
    }

    private bool HasFront(Cell cell, out BoardRenderer board, out BoardTile ground)
    {
        (board, ground) = Land(cell) ?? (null!, null!);
        return board is { Edge: BoardEdge.Front } && Land(cell - new Cell(0, 1)) is null;
    }

    private static Tile Picture(BoardRenderer board, BoardTile ground, string name) => new(board.Game.Content.Get<Picture>(ground.Edges + name));

    /// <summary>What lies at the foot of the land: shallow water that comes and goes, or a shadow.</summary>
    private void DrawFeet()
    {
        foreach (var land in LandWith(BoardEdge.Shore).GroupBy(cell => Land(cell)!.Value.Ground.Shore))
        {
            if (land.Key is { } shore) DrawShore(shore, [.. land]);
        }
        var sheets = LandWith(BoardEdge.Front);
        if (sheets.Count == 0) return;
        var shadow = new LandShadow { Order = FootOrder };
        shadow.Cover(sheets);
        PutBelow(Land(sheets.First())!.Value.Board, "Shadow", shadow);
    }

    private void DrawShore(Shore shore, HashSet<Cell> cells)
    {
        var boards = Outline.Of(cells, CornerRadius, SideHeight);
        var line = new Shoreline(shore, boards, [MakeBank(boards, cells), .. plain.Select(Outline.Through)]) { Order = FootOrder };
        var board = Land(cells.First())!.Value.Board;
        using var calm = Outline.Widen(line.Land, Shoreline.Reach - 4);
        foreach (var edge in Outline.Along(calm))
        {
            var waves = new Waves
            {
                Line = edge,
                Segments = (int)(edge.Length * 10),
                Waviness = edge.Length,
                RayLength = 0.22f,
                TimeScale = 0.3f,
                Colour = shore.Surf,
                OuterColour = shore.Surf,
            };
            PutBelow(board, "Surf", new Mesh { Order = FootOrder - 1 }, waves);
        }
        PutBelow(board, "Shoreline", line);
    }

    /// <summary>The beach on which the squares lie. Pools stay open, and so does the water through which one can go.</summary>
    private SKPath MakeBank(SKPath boards, HashSet<Cell> cells)
    {
        using var wide = Outline.Widen(boards, BankWidth + BayWidth / 2);
        using var bank = Outline.Widen(wide, -BayWidth / 2);
        using var pools = Outline.Of(Outline.Holes(cells), CornerRadius, 0);
        using var shallows = Outline.Of(grounds.SelectMany(ground => ground.Tiles.Where(tile => tile.Value.IsWater).Select(tile => tile.Key)), CornerRadius, 0);
        using var open = Outline.Widen(shallows, 2 * BankWidth);
        using var dry = bank.Op(pools, SKPathOp.Difference) ?? new SKPath(bank);
        return dry.Op(open, SKPathOp.Difference) ?? new SKPath(dry);
    }

    private void PutBelow(BoardRenderer board, string name, Visual visual, params Component[] others)
    {
        var foot = new Thing(name, [visual, .. others]);
        visual.Opacity = board.EdgeAlpha;
        board.Feet.Add(visual);
        feet.Add(foot);
        board.Thing.Child("Layers")!.Add(foot);
    }

    private HashSet<Cell> LandWith(BoardEdge edge) => [.. grounds.Where(ground => ground.Board.Edge == edge)
        .SelectMany(ground => ground.Tiles.Where(tile => tile.Value.Edges is not null).Select(tile => tile.Key))];

    private (BoardRenderer Board, BoardTile Ground)? Land(Cell cell)
    {
        foreach (var ground in grounds)
        {
            if (ground[cell] is { Edges: not null } tile) return (ground.Board, tile);
        }
        return null;
    }
}
