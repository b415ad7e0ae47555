using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>Debug overlay for level designers. Shows the board of its object and all inner ones.</summary>
public sealed class BoardGizmos : Component
{
    private const float OccludeeSize = 0.25f;

    [Self] public Board Board { get; private set; } = null!;

    /// <summary>Draws a frame around each board.</summary>
    public bool BoundsGizmo { get; set; } = true;

    /// <summary>Colours the cells: green if the board is navigable, else red.</summary>
    public bool NavigationGizmo { get; set; } = true;

    /// <summary>Marks the touched cell, and whether a piece can stand there.</summary>
    public bool PointerGizmo { get; set; } = true;

    /// <summary>Marks the cell (0, 0).</summary>
    public bool ZeroCellGizmo { get; set; } = true;

    /// <summary>Marks the pieces for which objects in front become translucent.</summary>
    public bool OcclusionGizmo { get; set; } = true;

    public SKColor NavigableCellColor { get; init; } = new(0, 255, 0, 90);

    public SKColor NotNavigableCellColor { get; init; } = new(255, 0, 0, 90);

    public SKColor PointerCellColor { get; init; } = new(0, 0, 255, 110);

    public SKColor ZeroCellColor { get; init; } = new(255, 0, 0, 90);

    public SKColor OcclusionGizmoColor { get; init; } = new(0, 0, 255, 110);

    /// <summary>Adds this debug overlay to all boards of a scene.</summary>
    public static void ShowOn(Scene scene)
    {
        foreach (var board in scene.All<Board>().Where(board => board.IsRoot).ToArray()) board.GameObject.Add(new BoardGizmos());
    }

    protected override void OnEnabled() => Game.Display.DrawDebugOverlay += Draw;

    protected override void OnDisabled() => Game.Display.DrawDebugOverlay -= Draw;

    private void Draw(SKCanvas canvas)
    {
        if (Game.Display.Camera is not { } camera) return;
        using var paint = new SKPaint();
        Draw(canvas, camera, paint, Board);
        if (OcclusionGizmo) DrawOccludees(canvas, camera, paint);
        if (!PointerGizmo || Game.Input.Touches.FirstOrDefault() is not { } finger) return;
        var cell = Cell.At(finger.WorldPosition);
        var isInside = Board.ContainsCell(cell, includeSubBoards: true);
        Fill(canvas, camera, paint, cell, isInside ? PointerCellColor : NotNavigableCellColor, 1);
        if (!isInside) return;
        Fill(canvas, camera, paint, cell, Board.IsNavigableCell(cell, includeSubBoards: true) ? NavigableCellColor : NotNavigableCellColor, 0.5f);
    }

    private void Draw(SKCanvas canvas, Camera camera, SKPaint paint, Board board)
    {
        var colour = board.Navigable ? NavigableCellColor : NotNavigableCellColor;
        if (NavigationGizmo)
        {
            foreach (var cell in board.Cells) Fill(canvas, camera, paint, cell, colour, 0.96f);
        }
        if (BoundsGizmo && board.Cells.Count > 0)
        {
            var (low, high) = (new Cell(board.Cells.Min(cell => cell.X), board.Cells.Min(cell => cell.Y)),
                new Cell(board.Cells.Max(cell => cell.X) + 1, board.Cells.Max(cell => cell.Y) + 1));
            (paint.Color, paint.IsStroke, paint.StrokeWidth) = (colour.WithAlpha(255), true, 3);
            canvas.DrawRect(Between(camera, low.Corner, high.Corner), paint);
        }
        if (ZeroCellGizmo) Fill(canvas, camera, paint, default, ZeroCellColor, 1);
        foreach (var inside in board.SubBoards) Draw(canvas, camera, paint, inside);
    }

    private void DrawOccludees(SKCanvas canvas, Camera camera, SKPaint paint)
    {
        (paint.Color, paint.IsStroke) = (OcclusionGizmoColor, false);
        foreach (var one in GameObject.Find<BoardOccluder>()?.Occludees ?? [])
        {
            var middle = camera.ToScreen(one.WorldPosition);
            canvas.DrawCircle(middle.X, middle.Y, OccludeeSize * camera.PixelsPerUnit, paint);
        }
    }

    private static void Fill(SKCanvas canvas, Camera camera, SKPaint paint, Cell cell, SKColor colour, float size)
    {
        var half = new Vector2(size, size * Units.CellDepth) / 2;
        (paint.Color, paint.IsStroke) = (colour, false);
        canvas.DrawRect(Between(camera, cell.Centre - half, cell.Centre + half), paint);
    }

    private static SKRect Between(Camera camera, Vector2 low, Vector2 high)
    {
        var (from, to) = (camera.ToScreen(low), camera.ToScreen(high));
        return new SKRect(from.X, to.Y, to.X, from.Y);
    }
}
