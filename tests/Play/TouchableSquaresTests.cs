using System.Numerics;
using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>
/// Every cell that the player may tap is visible and not covered by a control: on each shipped board, at each window shape, from every
/// cell that the king can reach, and in each battle.
/// </summary>
[SlowTest]
public sealed class TouchableSquaresTests
{
    private static readonly (int Width, int Height)[] Shapes = [(1280, 720), (960, 720), (960, 1040), (720, 1280)];

    /// <summary>The centre of a cell and points near its corners, as precise as a finger can aim.</summary>
    private static readonly Vector2[] Points = [default, new(-0.34f, -0.29f), new(0.34f, -0.29f), new(-0.34f, 0.29f), new(0.34f, 0.29f)];

    public static IEnumerable<TheoryDataRow<string, int, int>> Windows =>
        from chapter in ChapterTestData.All.Keys
        from shape in Shapes
        select new TheoryDataRow<string, int, int>(chapter, shape.Width, shape.Height);

    [Theory]
    [MemberData(nameof(Windows))]
    public void Reachable_cells_are_visible_from_every_cell_of_king(string chapter, int width, int height)
    {
        using var child = Open(chapter);
        child.Game.Game.Display.Resize(width, height);
        var squares = new Queue<Cell>(Starts(chapter));
        var known = squares.ToHashSet();
        var hidden = new List<string>();
        while (squares.TryDequeue(out var square))
        {
            Stand(child, square);
            Cell[] moves = [.. child.PlayerPiece.ComputeMoves(child.Scene.Find<Board>()!)];
            hidden.AddRange(FindHidden(child, moves).Select(what => $"from {square}: {what}"));
            foreach (var move in moves.Where(known.Add)) squares.Enqueue(move);
        }
        Assert.Empty(hidden);
        Assert.InRange(known.Count / ChapterTestData.All[chapter].Boards.Count, 10, 50);
    }

    /// <summary>
    /// Long moves may end outside the window, where spikes may be. If the cell nearest to a tap is not visible, the piece only goes as far
    /// as the player can see.
    /// </summary>
    [Theory]
    [InlineData(nameof(SnowChapter), "r", "5,17")]
    [InlineData(nameof(CastleChapter), "r", "25,19")]
    public void Tap_never_moves_piece_outside_window(string chapter, string piece, string place)
    {
        using var child = Open(chapter);
        var board = child.Scene.Find<Board>()!;
        child.Game.RunOnMainThread(() => board.Controller!.Switcher.SwitchPiece(piece));
        Stand(child, ChapterDriver.ParseCell(place, ChapterTestData.All[chapter].Rows));
        var view = child.Game.Game.Display.Camera!.View;
        child.Game.Tap(FindTouchAside(child, child.PlayerPiece.ComputeMoves(board)));
        child.Game.Until(() => !child.World.PlayerTurn, 1);
        var goal = board.Controller!.Switcher.PlayerMoves[^1].To.Centre;
        Assert.True(view.Contains(goal.X, goal.Y), $"It goes to {Cell.At(goal)}, out of sight.");
    }

    /// <summary>The piece can't get ahead, and the nearest cell that it can reach is on the board behind it.</summary>
    [Theory]
    [InlineData(nameof(SnowChapter), "bishop", "4,17", "16,19")]
    [InlineData(nameof(CastleChapter), "knight", "2,7", "14,3")]
    public void Tap_on_next_board_never_moves_piece_back_to_former_one(string chapter, string piece, string place, string ahead)
    {
        using var child = ChapterTestData.All[chapter].Open();
        child.Game.RunOnMainThread(() => child.Inventory.AddItem(child.Game.Game.Content.Get<Item>(piece), 1));
        child.PlacePieceAt(place);
        child.SwitchPiece(ChessPieces.Kinds.Single(kind => kind.Value == piece).Key);
        child.Game.Wait(1);
        var boards = child.Scene.Find<BoardSequence>()!;
        var current = boards.CurrentIndex;
        child.Step(ahead);
        Assert.True(boards.CurrentIndex >= current, $"The piece went back to {child.NameOf(child.PlayerPiece.Cell)}.");
        child.Game.ExpectNoFailures();
    }

    /// <summary>The igloo is checked separately, because it has its own rules and camera.</summary>
    [Fact]
    public void Reachable_cells_in_igloo_are_visible()
    {
        using var child = Open(nameof(SnowChapter));
        child.PlacePieceAt("10,14");
        child.UsePassage("9,14", "47,6");
        var house = child.PlayerPiece.GameObject.FindAbove<Board>()!.PlayBoard;
        Assert.True(house.Interior);
        var hidden = new List<string>();
        foreach (var (width, height) in Shapes)
        {
            child.Game.Game.Display.Resize(width, height);
            foreach (var square in house.Cells)
            {
                Stand(child, square);
                var moves = child.PlayerPiece.ComputeMoves(house);
                Assert.NotEmpty(moves);
                hidden.AddRange(FindHidden(child, moves).Select(what => $"{width} x {height}, from {square}: {what}"));
            }
        }
        Assert.Empty(hidden);
    }

    [Theory]
    [MemberData(nameof(ChapterTestData.Names), MemberType = typeof(ChapterTestData))]
    public void Battle_board_is_fully_visible(string chapter)
    {
        using var child = Open(chapter);
        var hidden = new List<string>();
        foreach (var fight in child.Scene.All<BattleRuler>().ToArray())
        {
            Begin(child, fight);
            foreach (var (width, height) in Shapes)
            {
                child.Game.Game.Display.Resize(width, height);
                child.Game.Wait(1);
                hidden.AddRange(FindHidden(child, fight.BattleBoard.Navigation).Select(what => $"at {width} x {height}: {what}"));
            }
            child.Game.RunOnMainThread(fight.Leave);
            child.Game.Until(() => child.Battle is null && child.World.PlayerTurn, 20);
        }
        Assert.Empty(hidden);
    }

    /// <summary>Opens a chapter in which the camera jumps, to save time.</summary>
    private static ChapterDriver Open(string chapter)
    {
        var child = ChapterTestData.All[chapter].Open();
        child.Game.Wait(1);
        child.Game.RunOnMainThread(() => child.Scene.Services.Get<CameraSystem>().Director.DefaultBlend = CameraBlend.Cut);
        return child;
    }

    private static IEnumerable<Cell> Starts(string chapter) =>
        ChapterTestData.All[chapter].BoardStarts.Split(' ').Select(place => ChapterDriver.ParseCell(place, ChapterTestData.All[chapter].Rows));

    /// <summary>Puts the king on a cell as if it had walked there, and updates its move markers.</summary>
    private static void Stand(ChapterDriver child, Cell square)
    {
        child.Game.RunOnMainThread(() =>
        {
            child.PlayerPiece.Cell = square;
            child.PlayerPiece.UpdatePositionFromCell();
            child.World.RefreshMoveMarkers();
        });
        // Another camera may become active first, and must then find its position.
        child.Game.Step(3);
        child.Game.RunOnMainThread(() => child.Scene.Services.Get<CameraSystem>().Current!.Rig.Jump());
        child.Game.Step();
    }

    /// <summary>Finds a screen position on none of these cells, for which the nearest cell is outside the window.</summary>
    private static Vector2 FindTouchAside(ChapterDriver child, List<Cell> moves)
    {
        var (camera, input) = (child.Game.Game.Display.Camera!, child.Game.Game.Input);
        var points = from x in Enumerable.Range(0, 32) from y in Enumerable.Range(0, 18) select new Vector2(20 + 40 * x, 20 + 40 * y);
        return points.First(point =>
        {
            var touched = camera.ToWorld(point);
            return ChessUtils.FindNearest(moves, touched) is { } nearest && nearest != Cell.At(touched) && !camera.Sees(nearest.Centre)
                && input.FindArea(point)?.GameObject.FindAbove<Canvas>() is null;
        });
    }

    /// <summary>Starts a battle as if the player had stepped onto its board, even if a door still blocks the path.</summary>
    private static void Begin(ChapterDriver child, BattleRuler fight)
    {
        Stand(child, fight.BattleBoard.Navigation.MinBy(cell => cell.Y));
        child.Game.RunOnMainThread(() =>
        {
            child.Scene.Find<Board>()!.Controller!.SetDownPlaySession();
            fight.BattleBoard.Controller!.LaunchSession();
        });
        child.Game.Until(() => fight.PlayerTurn);
    }

    /// <summary>Lists the cells that are outside the window, in the sky or behind a control, with the reason.</summary>
    private static IEnumerable<string> FindHidden(ChapterDriver child, IEnumerable<Cell> squares)
    {
        var (display, input) = (child.Game.Game.Display, child.Game.Game.Input);
        var sky = display.Size.Height / 9f;
        foreach (var square in squares)
        {
            foreach (var point in Points.Select(point => display.Camera!.ToScreen(square.Centre + point)))
            {
                if (point.X < 0 || point.X >= display.Size.Width || point.Y < sky || point.Y >= display.Size.Height)
                    yield return $"{square} lies out of sight, at {point}";
                else if (input.FindArea(point)?.GameObject is { } touched && touched.FindAbove<Canvas>() is not null)
                    yield return $"{touched.Name} lies before {square}";
            }
        }
    }
}
