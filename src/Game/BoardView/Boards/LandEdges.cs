using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Where the land of all boards of a map ends. On each corner between four squares lies the piece of shore or cliff that fits
/// them, so that a designer only paints squares. It belongs to a board that has land there, and is hidden with it.
/// </summary>
internal sealed class LandEdges
{
    /// <summary>How far the ground of a board can be seen from the side, in pixels.</summary>
    private const float SideHeight = 15;

    private const float CornerRadius = 12;

    /// <summary>How far the beach reaches beyond the squares.</summary>
    private const float BankWidth = 44;

    /// <summary>How much wider a pond is than the squares through which one can go.</summary>
    private const float PondWidth = 12;

    /// <summary>How round its corners are where it was not dug by hand, and how far its shore swings in and out.</summary>
    private const float WildCorner = 90;
    private const float WildSwing = 13;

    /// <summary>Narrower bays are filled with sand.</summary>
    private const float BayWidth = 100;

    /// <summary>Smaller ponds are filled with sand, in square pixels: about four squares by four.</summary>
    private const float MinPond = 17 * 80 * 72;

    /// <summary>How far the water is open beside the squares through which one can go.</summary>
    private const float FordWidth = 88;

    /// <summary>How wide the sand is between the squares around a pool and its water. The foam lies on it.</summary>
    private const float PoolRim = 13;

    /// <summary>How much of the land is wet or lies below foam.</summary>
    private const float RimWidth = 16;

    /// <summary>The order of the water or shadow at the foot of the land: below the edges.</summary>
    private const int FootOrder = -70;

    /// <summary>
    /// The squares around a corner, which is the upper left one of the square that names it: as in the names of the pictures.
    /// </summary>
    public static readonly Cell[] Around = [new(-1, 1), new(0, 1), new(-1, 0), new(0, 0)];

    private readonly Dictionary<Cell, BoardRenderer> corners = [];
    private readonly List<BoardLayerRenderer> grounds = [];
    private readonly List<GameObject> feet = [];
    private readonly List<IReadOnlyList<Vector2>> plain = [];

    /// <summary>Around the squares lies the floor of a cave or a house in place of the shore.</summary>
    public bool IsInside { get; init; }

    /// <summary>Whether one sees the side of the land there, or a round corner.</summary>
    /// <param name="shape">A 1 for each square <see cref="Around"/> the corner that is land, and a 0 for the others.</param>
    public static bool HasShore(string shape) => shape is "0010" or "0001" || shape[0] > shape[2] || shape[1] > shape[3];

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
        board.Game.Display.RefreshCover();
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
    }

    private void DrawCorner(Cell corner)
    {
        var squares = Array.ConvertAll(Around, step => Land(corner + step));
        // Below them one sees the side of the land.
        var (left, right) = (squares[2] is null ? squares[0] : null, squares[3] is null ? squares[1] : null);
        var first = left ?? right ?? Array.Find(squares, square => square is not null);
        if (corners.Remove(corner, out var before) && before != first?.Board) before.Edges[corner] = null;
        if (first is not var (board, ground)) return;
        corners[corner] = board;
        var shape = string.Concat(squares.Select(square => square is null ? '0' : '1'));
        var shore = ground.ShoreNames;
        if (left is not null && right is var (_, other) && other.ShoreNames != shore) shore += other.ShoreNames;
        else if (left is null && right is null && IsInWater(corner)) shore = "foam-";
        board.Edges[corner] = board.Edge == BoardEdge.Cliff
            ? shape == "1111" ? null : Picture(board, ground, "cliff-" + shape)
            : HasShore(shape) && !IsBare(shape) ? Picture(board, ground, shore + shape) : null;
    }

    /// <summary>Round corners have the colour of the plain land behind them, which no cave has.</summary>
    private bool IsBare(string shape) => IsInside && shape is "0010" or "0001";

    private bool IsInWater(Cell corner) => grounds.Any(ground => Array.Exists(Around, step => ground[corner + step] is { IsWater: true }));

    private static Tile Picture(BoardRenderer board, BoardTile ground, string name) =>
        new(board.Game.Content.Get<Picture>(ground.Edges + name));

    /// <summary>The beach around the squares, with the water that comes and goes there.</summary>
    private void DrawFeet()
    {
        var lands = grounds.Where(ground => ground.Board.Edge != BoardEdge.Cliff)
            .SelectMany(ground => ground.Tiles.Where(tile => tile.Value.Shore is not null)
                .Select(tile => (ground.Board.Edge, tile.Value.Shore, Cell: tile.Key)))
            .GroupBy(tile => (Shore: (IsInside ? tile.Shore!.Inside : null) ?? tile.Shore!, OnLand: IsInside || tile.Edge == BoardEdge.Front), tile => tile.Cell);
        foreach (var land in lands) DrawShore(land.Key.Shore, land.Key.OnLand, [.. land]);
    }

    private void DrawShore(ShoreColours shore, bool onLand, HashSet<Cell> cells)
    {
        var board = Land(cells.First())!.Value.Board;
        var display = board.Game.Display;
        var boards = PathGeometry.Of(cells, CornerRadius, SideHeight);
        display.RefreshCover();
        var water = grounds.SelectMany(ground => ground.Tiles.Where(tile => tile.Value.IsWater).Select(tile => tile.Key));
        using var fords = PathGeometry.Of(water, CornerRadius, 0);
        var land = onLand ? MakeLand(boards) : MakeBeach(boards, fords, cells);
        display.RefreshCover();
        var line = new Shoreline(shore, boards, land) { Order = FootOrder };
        if (onLand) line.Ponds = MakePonds(fords, shore.IsWild);
        PutBelow(board, "Shoreline", line);
        if (onLand) return;
        using (var dry = PathGeometry.Offset(line.Land, -RimWidth))
        using (var around = PathGeometry.Offset(boards, 2))
            PutBelow(board, "Plain", new GroundHorizonFade(dry.Op(around, SKPathOp.Difference) ?? new SKPath(dry), shore.Flat));
        display.RefreshCover();
        using var calm = PathGeometry.Offset(line.Shallows, -4);
        display.RefreshCover();
        foreach (var edge in PathGeometry.TraceEdges(calm))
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
            PutBelow(board, "Surf", new Mesh { Order = FootOrder - 2 }, waves);
        }
    }

    private static SKPath MakePonds(SKPath fords, bool areWild)
    {
        if (!areWild) return PathGeometry.Offset(fords, PondWidth);
        using var wide = PathGeometry.Offset(fords, PondWidth + WildSwing);
        return PathGeometry.AddWobble(wide, WildCorner, WildSwing);
    }

    /// <summary>The squares with what lies right around them, and the land without squares.</summary>
    private SKPath MakeLand(SKPath boards)
    {
        using var bank = PathGeometry.Offset(boards, BankWidth);
        return PathGeometry.Union([bank, .. plain.Select(PathGeometry.SmoothCurve)]);
    }

    /// <summary>The beach on which the squares lie. Pools stay open, and so does the water through which one can go.</summary>
    private SKPath MakeBeach(SKPath boards, SKPath fords, HashSet<Cell> cells)
    {
        using var land = MakeLand(boards);
        using var wide = PathGeometry.Offset(land, BayWidth / 2);
        using var closed = PathGeometry.Offset(wide, -BayWidth / 2);
        using var beach = PathGeometry.FillSmallHoles(closed, MinPond);
        using var holes = PathGeometry.Of(PathGeometry.Holes(cells), CornerRadius, 0);
        // Their upper part lies behind the side of the squares there.
        using var seen = holes.Op(boards, SKPathOp.Difference) ?? new SKPath(holes);
        using var basins = PathGeometry.Offset(seen, -PoolRim);
        using var pools = PathGeometry.RoundCorners(basins, PoolRim);
        using var open = PathGeometry.Offset(fords, FordWidth);
        using var dry = beach.Op(pools, SKPathOp.Difference) ?? new SKPath(beach);
        return PathGeometry.Union([dry.Op(open, SKPathOp.Difference) ?? new SKPath(dry), .. plain.Select(PathGeometry.SmoothCurve)]);
    }

    private void PutBelow(BoardRenderer board, string name, Visual visual, params Component[] others)
    {
        var foot = new GameObject(name, [visual, .. others]);
        visual.Opacity = board.EdgeAlpha;
        board.Feet.Add(visual);
        feet.Add(foot);
        board.GameObject.Child("Layers")!.Add(foot);
    }

    private (BoardRenderer Board, BoardTile Ground)? Land(Cell cell)
    {
        foreach (var ground in grounds)
        {
            if (ground[cell] is { Edges: not null } tile) return (ground.Board, tile);
        }
        return null;
    }
}
