using SkiaSharp;
using static Pawnhollow.Tests.Arena;

namespace Pawnhollow.Tests;

/// <summary>Battles on boards that the player enters from the world. The opponent moves first.</summary>
public sealed class BattleTests
{
    /// <summary>The enemy king has only one move. Then the rook captures the pawn with check, and the crown is no longer guarded.</summary>
    private const string Little = "#...#|.R.p#|.M.kC|..#.#|#...#";

    /// <summary>The enemy rook captures the pawn on the right. The player's rook is pinned: it protects its king from the queen.</summary>
    private const string Pinned = ".p.####|...####|MRq#r.P";

    /// <summary>
    /// If `bayIsPart` is set, the battle board lies inside another board without rules, which does (true) or does not (false) belong to the
    /// board of the world.
    /// </summary>
    [Theory]
    [InlineData(null)]
    [InlineData(true)]
    [InlineData(false)]
    public void Battle_board_joins_world_after_crown_is_captured(bool? bayIsPart)
    {
        using var game = Enter(Little, 2, bayIsPart: bayIsPart);
        var ended = new List<bool>();
        Ruler(game).BattleEnded += ended.Add;
        Assert.Equal("4,1", Find(game, "white", "k").Cell.ToString());
        Tap(game, new Cell(2, 3));
        Tap(game, new Cell(4, 3));
        game.Game.Until(() => game.Scene.Find<ChessPieceBubble>()?.Title == "check");
        ExpectFreeFace(game, Find(game, "white", "k"));
        WaitForTurn(game);
        Assert.Equal("3,0", Find(game, "white", "k").Cell.ToString());
        Move(game, new Cell(4, 3), new Cell(4, 2));
        Tap(game, new Cell(4, 2));
        Tap(game, new Cell(5, 2));
        WaitForWorld(game);

        Assert.Equal([true], ended);
        Assert.True(Ruler(game).IsWon);
        Assert.Equal(new Cell(5, 2), game.PlayerPiece.Cell);
        // The remaining enemy king was replaced by a coin.
        Assert.Equal(["k_player", "Prize"], game.Board.GetPieces().Select(piece => piece.GameObject.Name).Order());
        game.Tap(6, 2);
        game.Game.Until(() => game.PlayerPiece.Cell == new Cell(6, 2));

        game.Restart();
        Assert.True(Ruler(game).IsWon && game.Find("Arena").Composite);
        Assert.Equal(["k_player", "Prize"], game.Board.GetPieces().Select(piece => piece.GameObject.Name).Order());
        game.Game.ExpectNoFailures();
    }

    [Theory]
    [InlineData("..r.|....|...r|M.P.", "checkmate")]
    [InlineData("##p|##.|M.#", "stalemate")]
    [InlineData(".r|#.|P#|.P", "nobody left")]
    public void Battle_without_legal_move_returns_player_to_world(string drawing, string told)
    {
        using var game = Enter(drawing, 0, false);
        if (told != "nobody left") game.Game.Until(() => game.Scene.Find<ChessPieceBubble>()?.Title == told);
        if (told == "checkmate") ExpectFreeFace(game, Find(game, "black", "k"));
        WaitForWorld(game);
        Assert.False(Ruler(game).IsWon);
        Assert.Equal(new Cell(0, 0), game.PlayerPiece.Cell);
        game.Game.ExpectNoFailures();
    }

    [Fact]
    public void Battle_move_that_exposes_king_is_undone()
    {
        using var game = Enter(Pinned, 1);
        var (rook, pawn) = (Find(game, "black", "r"), Find(game, "white", "p"));
        var queen = Find(game, "white", "q");
        // Only legal moves are marked.
        Tap(game, rook.Cell);
        var markers = Ruler(game).GameObject.Descendant("Markers")!.Get<BoardHighlight>()[rook];
        Assert.Equal(["3,0"], markers.Select(marker => Cell.At(marker.Position).ToString()).Distinct());
        Move(game, new Cell(2, 0), new Cell(2, 2));
        Assert.Equal(("2,0", "2,2", "3,0"), (rook.Cell.ToString(), pawn.Cell.ToString(), queen.Cell.ToString()));
        Assert.True(pawn.IsAwake && !rook.HasMoved);
        Assert.Equal(System.Numerics.Vector2.One, pawn.GameObject.Scale);

        Move(game, new Cell(2, 0), new Cell(3, 0));
        Assert.False(queen.IsAwake);
        game.Game.ExpectNoFailures();
    }

    /// <summary>
    /// The enemy rook has given check. After the illegal move is undone, the mood shows this again, but sound and speech bubble are not
    /// repeated.
    /// </summary>
    [Fact]
    public void King_in_check_keeps_its_mood_after_illegal_move()
    {
        using var game = Enter("###r|.M..|R.##", 1);
        var king = Find(game, "black", "k");
        Assert.Equal(Mood.Check, king.Mood);
        Move(game, new Cell(1, 0), new Cell(1, 1));
        game.Game.Wait(1);
        Assert.Equal(["effects/move", "effects/danger", "effects/move", "effects/check"], Told());
        Assert.Equal((Mood.Check, "2,1"), (king.Mood, king.Cell.ToString()));
        Assert.Null(game.Scene.Find<ChessPieceBubble>());
        Move(game, king.Cell, new Cell(2, 0));
        Assert.Equal(Mood.Calm, king.Mood);
        game.Game.ExpectNoFailures();

        IEnumerable<string> Told() => game.Game.PlayedSoundNames.Where(sound => sound is "effects/move" or "effects/danger" or "effects/check");
    }

    [Fact]
    public void Battle_left_early_restarts_from_first_position()
    {
        using var game = Enter(Pinned, 1);
        Move(game, new Cell(2, 0), new Cell(3, 0));
        game.Game.Tap("leave");
        game.Game.Wait(6);
        Assert.True(Ruler(game).PlayerTurn);
        // Children tap several times. Further requests to leave are ignored while the battle ends.
        game.Game.Tap("leave");
        game.Game.Wait(0.5);
        game.Game.Tap("leave");
        game.Game.RunOnMainThread(() => Ruler(game).Leave());
        WaitForWorld(game);
        Assert.Equal(new Cell(0, 1), game.PlayerPiece.Cell);
        Assert.Empty(game.Board.Controller!.Switcher.PlayerMoves);
        Assert.Equal(["p_white", "q_white", "r_white"], game.Find("Arena").GetPieces().Select(piece => piece.GameObject.Name).Order());

        game.Tap(1, 1);
        WaitForTurn(game);
        Assert.Equal(2, game.Find("Arena").GetPieces().Count(piece => piece.Team == "black"));
        Assert.Equal("3,0", Find(game, "white", "q").Cell.ToString());
        Assert.Single(Find(game, "white", "p").MoveProviders);
        game.Game.ExpectNoFailures();
    }

    [Fact]
    public void BattleFlagView_is_hidden_when_battle_is_left()
    {
        using var game = Enter(Pinned, 1, wait: false);
        var banner = game.Scene.Find<BattleFlagView>()!;
        game.Game.Until(() => banner.Visible);
        game.Game.RunOnMainThread(() => Ruler(game).Leave());
        Assert.False(banner.Visible);
    }

    [Fact]
    public void BattleView_is_visible_only_during_battle()
    {
        using var game = Enter(Pinned, 1);
        var view = game.Scene.Find<BattleView>()!;
        Assert.True(view.Visible);
        game.Game.RunOnMainThread(() => Ruler(game).Leave());
        WaitForWorld(game);
        Assert.False(view.Visible);
        // A trap sends the piece back on its way into the battle.
        game.Tap(1, 1);
        game.Game.Until(() => view.Visible);
        game.Game.RunOnMainThread(() => game.PlayerPiece.IsTrapped = true);
        WaitForWorld(game);
        Assert.Equal((false, new Cell(0, 1)), (view.Visible, game.PlayerPiece.Cell));
        game.Game.ExpectNoFailures();
    }

    [Fact]
    public void Rabbit_follows_its_path_until_player_catches_it()
    {
        var path = new Cell[] { new(5, 4), new(5, 2), new(5, 0), new(3, 0), new(3, 2), new(3, 4) };
        using var game = Enter("#.h...|..x.x.|M.....|R.x.x.|#.....", 2, rules: "Hunt", change: plan =>
            plan with { Objects = [.. plan.Objects.Select(thing => thing with { Waypoints = path })] });
        var rabbit = game.Find("Arena").GameObject.Descendant("rabbit")!;
        Move(game, new Cell(1, 1), new Cell(2, 1));
        Move(game, new Cell(2, 1), new Cell(2, 0));
        Assert.Equal("5,0", rabbit.Get<BoardPiece>().Cell.ToString());
        Tap(game, new Cell(2, 0));
        Tap(game, new Cell(5, 0));
        game.Game.Until(() => rabbit.Get<BoardPiece>().Mood == Mood.Happy);
        WaitForWorld(game);
        Assert.All(game.Find("Arena").Pieces, piece => Assert.True(piece.IsAlive));
        Assert.Equal((true, "5,0"), (Ruler(game).IsWon, game.PlayerPiece.Cell.ToString()));
        game.Game.ExpectNoFailures();
    }

    /// <summary>The speech bubble must not cover the face of the king that it is about.</summary>
    private static void ExpectFreeFace(BoardGame game, BoardPiece king)
    {
        game.Game.Wait(0.5);
        var paper = game.Scene.Find<ChessPieceBubble>()!.GameObject.Child("Paper")!.Get<Sprite>().WorldBounds;
        var place = king.GameObject.WorldPosition;
        Assert.False(paper.IntersectsWith(new SKRect(place.X - 0.35f, place.Y, place.X + 0.35f, place.Y + 0.8f)), $"{paper} lies over {place}.");
    }

    private static BoardGame Enter(string drawing, int row, bool wait = true, string rules = "Battle",
        Func<BoardDefinition, BoardDefinition>? change = null, bool? bayIsPart = null) =>
        Arena.Enter(drawing, row, Install, wait, rules, change, bayIsPart, SetWords);

    private static void SetWords(BoardGame game)
    {
        var announcer = Ruler(game).GameObject.Get<BattleAnnouncer>();
        (announcer.BubbleCheckSentence, announcer.BubbleCheckMateSentence, announcer.BubbleStaleMateSentence) = (
            "check", "checkmate", "stalemate");
    }

    private static void Install(Game game)
    {
        game.Services.Bind(new InventorySystem(new InventorySystemSettings(new Inventory("Empty"))));
        var items = new BoardPieceItemSystem();
        game.Services.Bind(items).As<IRewardService>();
        game.Scenes.PersistentScene.Add(new GameObject("Items", items));
        game.Content.Add("coin", new Item("coin", new ItemType("Coins"))
        {
            ItemTemplate = () => new GameObject(
                "Prize", new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true }, new BoardPieceItem()),
        });
    }
}
