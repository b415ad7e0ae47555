using System.Globalization;

namespace Pawnhollow.Tests;

/// <summary>The markers that show where a piece can go.</summary>
public sealed class HighlightTests
{
    private static readonly BoardObjectTile Spot = new("spot");
    private static readonly BoardObjectTile Link = new("link");
    private static readonly BoardObjectTile Take = new("take");
    private static readonly BoardObjectTile Over = new("over");
    private static readonly BoardObjectTile Gate = new("gate");
    private static readonly BoardObjectTile Arrow = new("arrow");
    private static readonly BoardObjectTile Dots = new("dots");

    private static readonly HighlighterLeader Leader = new()
    {
        FreeCell = Spot,
        FreeCellOver = Over,
        Link = Link,
        AttackableCell = Take,
        NewBoard = Gate,
        SpotAtPrey = false,
        KnightMoves = new() { FreeCell = Spot, Link = Link, AttackableCell = Take },
        PawnMoves = new()
        {
            FreeCell = Spot,
            Link = Link,
            LinkDotted = Dots,
            Arrow = Arrow,
            AttackableCell = Take,
            SpotAtPrey = false,
        },
    };

    /// <summary>`expected` lists for each marker its tile, offset from the piece, angle and length.</summary>
    [Theory]
    [InlineData("k", "./K", false, "spot 0 0.9 90 1")]
    [InlineData("k", "K/.", false, "spot 0 -0.9 -90 1")]
    [InlineData("k", "q/K", false, "take 0 0.9 0 1")]
    [InlineData("k", "#./K#", false, "spot 1 0.9 42 1")]
    [InlineData("k", "Kv", false, "spot 1 0 0 1, over 1 0 0 1")]
    [InlineData("k", "qKv", true, "take -1 0 0 1")]
    [InlineData("q", "..q/.b./r.K", false,
        "spot 0 0.9 90 1, link 0 0.9 90 0.9, link 0 1.8 90 0.9, take 0 1.8 0 1, spot -1 0 180 1, link -1 0 180 1, link -2 0 180 1, take -2 0 0 1, link -0.63 0.57 138 1.35, take -1 0.9 0 1")]
    [InlineData("r", "K..", false, "spot 1 0 0 1, link 1 0 0 1, spot 2 0 0 1, link 2 0 0 1")]
    [InlineData("n", "#../##./K##", false, "link 0 0 -90 1.8, link 0 1.8 180 1, spot 1 1.8 0 1, link 0 0 180 2, link 2 0 -90 0.9, spot 2 0.9 90 1")]
    [InlineData("p", ".../.K.", false,
        "spot 0 0.9 90 1, link 0 0.9 90 1, arrow -0.93 0.83 138 1, dots -0.93 0.83 138 1, arrow 0.93 0.83 42 1, dots 0.93 0.83 42 1")]
    [InlineData("p", "q#/#K", false, "link -0.63 0.57 138 1, take -1 0.9 0 1, link -0.63 0.57 138 1, take -1 0.9 0 1")]
    public void HighlighterLeader_marks_reachable_cells_and_links(string kind, string drawing, bool hide, string expected)
    {
        using var game = new BoardGame(BoardGame.Read(drawing, "World"));
        game.Game.Step(3);
        game.Game.RunOnMainThread(() => game.Board.Controller!.Switcher.SwitchPiece(kind));
        var markers = Leader.ComputeCells(game.PlayerPiece, game.Board, hide);
        Assert.Equal(expected, string.Join(", ", markers.Select(marker => Describe(marker, game.PlayerPiece))));
    }

    /// <summary>With an offset, neither the piece itself nor one that it can capture hides the spots.</summary>
    [Theory]
    [InlineData("K/.", "spot 0 -0.8 -90 1, link 0 -0.9 -90 0.9")]
    [InlineData("q/K", "spot 0 0.5 90 1, link 0 0.9 90 0.9")]
    [InlineData("#./K#", "spot 0.93 0.83 42 1, link 0.93 0.83 42 1.35")]
    public void HighlighterLeader_can_show_spots_before_centres(string drawing, string expected)
    {
        using var game = new BoardGame(BoardGame.Read(drawing, "World"));
        game.Game.Step(3);
        var markers = new HighlighterLeader { FreeCell = Spot, Link = Link, SpotOffset = 0.1f, LinksSteps = true }.ComputeCells(game.PlayerPiece, game.Board);
        Assert.Equal(expected, string.Join(", ", markers.Select(marker => Describe(marker, game.PlayerPiece))));
    }

    /// <summary>The board lists the promotion cell before the queen on it.</summary>
    [Fact]
    public void Capture_on_promotion_cell_is_not_marked_as_impossible()
    {
        using var game = new BoardGame(BoardGame.Read("+q/#K", "World"));
        game.Game.Step(3);
        game.Game.RunOnMainThread(() =>
        {
            game.PieceAt(1, 1).Cell = new Cell(0, 1);
            game.Board.Controller!.Switcher.SwitchPiece("p");
        });
        var tiles = Leader.ComputeCells(game.PlayerPiece, game.Board).Select(marker => marker.Tile).ToArray();
        Assert.Contains(Take, tiles);
        Assert.DoesNotContain(Dots, tiles);
    }

    /// <summary>The king stands for a knight that has learnt new moves.</summary>
    [Fact]
    public void KnightMovesHighlight_marks_all_moves_of_its_piece()
    {
        using var game = new BoardGame(BoardGame.Read(".../.K./...", "World"));
        var markers = new KnightMovesHighlight { FreeCell = Spot }.ComputeCells(game.PlayerPiece, game.Board);
        Assert.Equal(game.PlayerPiece.ComputeMoves(game.Board).ToHashSet(), markers.Select(marker => Cell.At(marker.Position)).ToHashSet());
        Assert.Equal(8, markers.Count);
    }

    /// <summary>Heads of pieces reach into the cell behind them on the screen, so markers there move up.</summary>
    [Theory]
    [InlineData("r", ".../K../#q.", "1 0.23, 2 0, 0 1.13")]
    [InlineData("p", "./K", "0 1.13")]
    [InlineData("n", "#../##./K#q", "1 1.8, 2 1.13")]
    public void Move_marker_behind_piece_is_raised_above_its_head(string kind, string drawing, string expected)
    {
        using var game = new BoardGame(BoardGame.Read(drawing, "World"));
        game.Game.Step(3);
        game.Game.RunOnMainThread(() => game.Board.Controller!.Switcher.SwitchPiece(kind));
        var markers = new HighlighterLeader
        {
            FreeCell = Spot,
            LiftAbove = 0.23f,
            PawnMoves = new() { FreeCell = Spot, LiftAbove = 0.23f },
            KnightMoves = new() { FreeCell = Spot, LiftAbove = 0.23f },
        }.ComputeCells(game.PlayerPiece, game.Board);
        var places = markers.Select(marker => marker.Position - game.PlayerPiece.GameObject.WorldPosition);
        Assert.Equal(expected, string.Join(", ", places.Select(place => $"{Number(place.X)} {Number(place.Y)}")));
    }

    /// <summary>A rook can pass over extended spikes, but can't stop on them.</summary>
    [Fact]
    public void Forbidden_cells_get_links_but_no_move_markers()
    {
        using var game = new BoardGame(BoardGame.Read("K...", "World"));
        game.Game.Step(3);
        game.Game.RunOnMainThread(() => game.Board.Controller!.Switcher.SwitchPiece("r"));
        var markers = Leader.ComputeCells(game.PlayerPiece, game.Board, forbidden: new HashSet<Cell> { new(1, 0), new(2, 0) });
        Assert.Equal("spot 3 0 0 1, link 3 0 0 1, link 2 0 0 1, link 1 0 0 1",
            string.Join(", ", markers.Select(marker => Describe(marker, game.PlayerPiece))));
    }

    [Fact]
    public void Cell_of_another_board_gets_its_own_marker()
    {
        using var game = new BoardGame(BoardGame.Read("K", "World").With(BoardGame.Read(".", "World", "Cave", new Cell(1, 0))));
        var markers = Leader.ComputeCells(game.PlayerPiece, game.Board);
        Assert.Equal("gate 1 0 0 1", string.Join(", ", markers.Select(marker => Describe(marker, game.PlayerPiece))));
    }

    [Fact]
    public void Free_cells_in_area_without_hints_get_no_markers()
    {
        // In a chapter, the boards inside that with the rules hold the objects.
        var inner = BoardGame.Read("K..") with { Composite = true };
        inner = inner with { Objects = [.. inner.Objects, new ObjectDefinition("No hints") { Cells = [new(1, 0)] }] };
        using var game = new BoardGame(new BoardDefinition("Coast") { Rules = "World" }.With(inner));
        game.Game.Step(3);
        Assert.Equal(2, CountMarkers());
        game.Tap(1, 0);
        game.Game.Until(() => game.PlayerPiece.Cell == new Cell(1, 0) && game.Board.Ruler!.PlayerTurn);
        Assert.Equal(1, CountMarkers());

        int CountMarkers() => game.Scene.Find<BoardHighlight>()![game.PlayerPiece].Count;
    }

    /// <summary>Markers that are shown already keep their size instead of growing again. Hidden ones are reused for other cells.</summary>
    [Fact]
    public void BoardHighlight_reuses_markers()
    {
        using var game = new BoardGame(BoardGame.Read("./K/r"));
        var highlight = new BoardHighlight { Board = game.Board };
        var markers = new GenericHighlight { FreeCell = new BoardObjectTile("markers/go") };
        var rook = game.PieceAt(0, 0);
        game.Game.RunOnMainThread(() =>
        {
            game.Scene.Add(new GameObject("Markers", highlight));
            highlight.HighlightCells(game.PlayerPiece, markers);
            highlight.HighlightCells(rook, markers);
        });
        game.Game.Wait(1);
        Assert.Equal([2, 1], [highlight[game.PlayerPiece].Count, highlight[rook].Count]);
        game.Game.RunOnMainThread(() => highlight.HighlightCells(game.PlayerPiece, markers));
        Assert.All(Shown(), marker => Assert.Equal(System.Numerics.Vector2.One, marker.Scale));

        game.Game.RunOnMainThread(() =>
        {
            highlight.ClearPiece(game.PlayerPiece);
            highlight.ClearPiece(game.PlayerPiece);
            game.PlayerPiece.Cell = new Cell(0, 2);
            highlight.HighlightCells(game.PlayerPiece, markers);
        });
        Assert.Equal((3, 2), (highlight.GameObject.Children.Count, Shown().Count()));
        game.Game.ExpectNoFailures();

        IEnumerable<GameObject> Shown() => highlight.GameObject.Children.Where(marker => marker.Active);
    }

    private static string Describe(BoardHighlightInfo marker, BoardPiece piece)
    {
        var place = marker.Position - piece.GameObject.WorldPosition;
        var angle = MathF.Round(marker.Rotation > 180 ? marker.Rotation - 360 : marker.Rotation);
        return string.Join(' ', marker.Tile.Name, Number(place.X), Number(place.Y), Number(angle), Number(marker.Scale.X));
    }

    private static string Number(float value) => (MathF.Round(value, 2) + 0f).ToString(CultureInfo.InvariantCulture);
}
