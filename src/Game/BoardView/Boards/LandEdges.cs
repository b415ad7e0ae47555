using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Draws the shores and cliffs around the land of all boards of a map, so that designers only paint cells. Each corner between four cells
/// gets the picture that fits them; it belongs to a board with land there and is hidden with it.
/// </summary>
internal sealed class LandEdges
{
    /// <summary>Visible height of the front side of the ground, in pixels.</summary>
    private const float SideHeight = 15;

    internal const float CornerRadius = 12;

    /// <summary>Width of the beach around the cells, in pixels.</summary>
    private const float BankWidth = 44;

    /// <summary>Margin of a pond around its walkable water cells, in pixels.</summary>
    private const float PondWidth = 12;

    /// <summary>Corner radius of natural ponds, in pixels.</summary>
    private const float WildCorner = 90;

    /// <summary>How far the shore of natural ponds swings in and out, in pixels.</summary>
    private const float WildSwing = 13;

    /// <summary>Bays narrower than this are filled with sand, in pixels.</summary>
    private const float BayWidth = 100;

    /// <summary>Ponds smaller than this are filled with sand, in square pixels: the area of 17 cells.</summary>
    private const float MinPond = 17 * 80 * 72;

    /// <summary>Width of the open water around walkable water cells, in pixels.</summary>
    private const float FordWidth = 88;

    /// <summary>Width of the sand between a pool and the cells around it, in pixels. The foam lies on it.</summary>
    private const float PoolRim = 13;

    /// <summary>Width of the edge of the land that is wet or covered by foam, in pixels.</summary>
    private const float RimWidth = 16;

    /// <summary>Sorting order of shorelines: below the edge pictures.</summary>
    private const int ShorelineOrder = -70;

    /// <summary>
    /// Offsets from a corner to its four cells, in the order of the picture names: upper left, upper right, lower left, lower right. A
    /// corner has the coordinates of its lower right cell.
    /// </summary>
    public static readonly Cell[] Around = [new(-1, 1), new(0, 1), new(-1, 0), new(0, 0)];

    private readonly Dictionary<Cell, BoardRenderer> corners = [];
    private readonly List<BoardLayerRenderer> grounds = [];
    private readonly List<GameObject> shorelines = [];
    private readonly List<IReadOnlyList<Vector2>> openLand = [];

    /// <summary>Surrounds the cells with the floor of a cave or a house instead of a shore.</summary>
    public bool IsInside { get; init; }

    /// <summary>
    /// Returns whether a corner needs a picture: the front side of the land is visible there, or the land ends in a round corner.
    /// </summary>
    /// <param name="shape">Four digits, one for each cell <see cref="Around"/> the corner: 1 is land, 0 is not.</param>
    public static bool HasShore(string shape) => shape is "0010" or "0001" || shape[0] > shape[2] || shape[1] > shape[3];

    public void Add(BoardLayerRenderer ground) => grounds.Add(ground);

    /// <summary>Adds land without cells, given by its outline.</summary>
    public void Add(IReadOnlyList<Vector2> land) => openLand.Add(land);

    public void Draw(BoardRenderer board)
    {
        foreach (var ground in grounds.Where(ground => ground.Board == board))
        {
            foreach (var cell in ground.Tiles.Keys) DrawAround(cell);
        }
        board.Game.Display.RefreshCover();
        if (shorelines.Count == 0) DrawShorelines();
    }

    /// <summary>Redraws the edges around a cell that has changed, and all shorelines.</summary>
    public void Refresh(Cell cell)
    {
        DrawAround(cell);
        foreach (var one in shorelines.Where(one => one.IsAlive)) one.Destroy();
        shorelines.Clear();
        foreach (var board in grounds.Select(ground => ground.Board)) board.Shorelines.Clear();
        DrawShorelines();
    }

    private void DrawAround(Cell cell)
    {
        foreach (var step in Around) DrawCorner(cell - step);
    }

    private void DrawCorner(Cell corner)
    {
        var squares = Array.ConvertAll(Around, step => Land(corner + step));
        // The front side of an upper cell is visible if there is no land below it.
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

    /// <summary>Whether a round corner gets no picture: it would show open land, which caves and houses don't have.</summary>
    private bool IsBare(string shape) => IsInside && shape is "0010" or "0001";

    private bool IsInWater(Cell corner) => grounds.Any(ground => Array.Exists(Around, step => ground[corner + step] is { IsWater: true }));

    private static Tile Picture(BoardRenderer board, BoardTile ground, string name) =>
        new(board.Game.Content.Get<Picture>(ground.Edges + name));

    /// <summary>Draws a shoreline for each style of shore, with animated surf where the land ends at water.</summary>
    private void DrawShorelines()
    {
        var lands = grounds.Where(ground => ground.Board.Edge != BoardEdge.Cliff)
            .SelectMany(ground => ground.Tiles.Where(tile => tile.Value.Shore is not null)
                .Select(tile => (ground.Board.Edge, tile.Value.Shore, Cell: tile.Key)))
            .GroupBy(tile => (Shore: (IsInside ? tile.Shore!.Inside : null) ?? tile.Shore!, OnLand: IsInside || tile.Edge == BoardEdge.Front),
                tile => tile.Cell);
        foreach (var land in lands) DrawShore(land.Key.Shore, land.Key.OnLand, [.. land]);
    }

    private void DrawShore(ShoreColours shore, bool onLand, HashSet<Cell> cells)
    {
        var board = Land(cells.First())!.Value.Board;
        var display = board.Game.Display;
        var boards = PathGeometry.FromCells(cells, CornerRadius, SideHeight);
        display.RefreshCover();
        var water = grounds.SelectMany(ground => ground.Tiles.Where(tile => tile.Value.IsWater).Select(tile => tile.Key));
        using var fords = PathGeometry.FromCells(water, CornerRadius, 0);
        var land = onLand ? MakeLand(boards) : MakeBeach(boards, fords, cells);
        display.RefreshCover();
        var line = new Shoreline(shore, boards, land) { Order = ShorelineOrder };
        if (onLand) line.Ponds = MakePonds(fords, shore.IsWild);
        AddBelowBoard(board, "Shoreline", line);
        if (onLand) return;
        using (var dry = PathGeometry.Offset(line.Land, -RimWidth))
        using (var around = PathGeometry.Offset(boards, 2))
            AddBelowBoard(board, "Plain", new GroundHorizonFade(dry.Op(around, SKPathOp.Difference) ?? new SKPath(dry), shore.Flat));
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
            AddBelowBoard(board, "Surf", new Mesh { Order = ShorelineOrder - 2 }, waves);
        }
    }

    private static SKPath MakePonds(SKPath fords, bool areWild)
    {
        if (!areWild) return PathGeometry.Offset(fords, PondWidth);
        using var wide = PathGeometry.Offset(fords, PondWidth + WildSwing);
        return PathGeometry.AddWobble(wide, WildCorner, WildSwing);
    }

    /// <summary>Returns the outline of the boards with a bank around them, joined with all land without cells.</summary>
    private SKPath MakeLand(SKPath boards)
    {
        using var bank = PathGeometry.Offset(boards, BankWidth);
        return PathGeometry.Union([bank, .. openLand.Select(PathGeometry.SmoothCurve)]);
    }

    /// <summary>Returns the outline of the beach. Narrow bays and small ponds are filled; pools and walkable water stay open.</summary>
    private SKPath MakeBeach(SKPath boards, SKPath fords, HashSet<Cell> cells)
    {
        using var land = MakeLand(boards);
        using var wide = PathGeometry.Offset(land, BayWidth / 2);
        using var closed = PathGeometry.Offset(wide, -BayWidth / 2);
        using var beach = PathGeometry.FillSmallHoles(closed, MinPond);
        using var holes = PathGeometry.FromCells(PathGeometry.Holes(cells), CornerRadius, 0);
        // The front side of the cells above a hole covers its upper part.
        using var seen = holes.Op(boards, SKPathOp.Difference) ?? new SKPath(holes);
        using var basins = PathGeometry.Offset(seen, -PoolRim);
        using var pools = PathGeometry.RoundCorners(basins, PoolRim);
        using var open = PathGeometry.Offset(fords, FordWidth);
        using var dry = beach.Op(pools, SKPathOp.Difference) ?? new SKPath(beach);
        return PathGeometry.Union([dry.Op(open, SKPathOp.Difference) ?? new SKPath(dry), .. openLand.Select(PathGeometry.SmoothCurve)]);
    }

    private void AddBelowBoard(BoardRenderer board, string name, Visual visual, params Component[] others)
    {
        var shoreline = new GameObject(name, [visual, .. others]);
        visual.Opacity = board.EdgeAlpha;
        board.Shorelines.Add(visual);
        shorelines.Add(shoreline);
        board.GameObject.Child("Layers")!.Add(shoreline);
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
