namespace Pawnhollow.Tests;

/// <summary>Fights on boards that the child steps onto from the world. The other side begins.</summary>
public sealed class BattleTests
{
    /// <summary>The night king has only one move. Then the rook takes the pawn with check, and the crown stands alone.</summary>
    private const string Little = "#...#|.R.p#|.M.kC|..#.#|#...#";

    /// <summary>The night rook takes the pawn on the right. The child's own rook must not leave its king alone with the queen.</summary>
    private const string Pinned = ".p.####|...####|MRq#r.P";

    /// <summary>The same on a board that is only a part of the world's, and on one without rules of its own.</summary>
    [Theory]
    [InlineData(null)]
    [InlineData(true)]
    [InlineData(false)]
    public void ABattleIsWonByTheCrownAndBecomesPartOfTheWorld(bool? bayIsPart)
    {
        using var game = Enter(Little, 2, bayIsPart: bayIsPart);
        var ended = new List<bool>();
        Rules(game).BattleEnded += ended.Add;
        Assert.Equal("4,1", Find(game, "white", "k").Cell.ToString());
        Tap(game, new Cell(2, 3));
        Tap(game, new Cell(4, 3));
        game.Game.Until(() => game.Scene.Find<ChessPieceBubble>()?.Title == "check");
        WaitForTurn(game);
        Assert.Equal("3,0", Find(game, "white", "k").Cell.ToString());
        Move(game, new Cell(4, 3), new Cell(4, 2));
        Tap(game, new Cell(4, 2));
        Tap(game, new Cell(5, 2));
        WaitForWorld(game);

        Assert.Equal([true], ended);
        Assert.True(Rules(game).IsWon);
        Assert.Equal(new Cell(5, 2), game.Leader.Cell);
        // The king who still stood has turned into a coin.
        Assert.Equal(["k_player", "Prize"], game.Board.GetPieces().Select(piece => piece.Thing.Name).Order());
        game.Tap(6, 2);
        game.Game.Until(() => game.Leader.Cell == new Cell(6, 2));

        game.Restart();
        Assert.True(Rules(game).IsWon && game.Find("Arena").Composite);
        Assert.Equal(["k_player", "Prize"], game.Board.GetPieces().Select(piece => piece.Thing.Name).Order());
        game.Game.ExpectNoFailures();
    }

    /// <summary>Banner, bubbles and markers only listen.</summary>
    [Fact]
    public void NobodyNeedsToShowABattle()
    {
        using var game = Enter(Little, 2, rules: "Bare");
        Move(game, new Cell(2, 3), new Cell(4, 3));
        Move(game, new Cell(4, 3), new Cell(4, 2));
        Tap(game, new Cell(4, 2));
        Tap(game, new Cell(5, 2));
        WaitForWorld(game);
        Assert.Equal((true, new Cell(5, 2)), (Rules(game).IsWon, game.Leader.Cell));
        game.Game.ExpectNoFailures();
    }

    [Theory]
    [InlineData("..r.|....|...r|M.P.", "checkmate")]
    [InlineData("##p|##.|M.#", "stalemate")]
    [InlineData(".r|#.|P#|.P", "nobody left")]
    public void WhoCanNotGoOnIsBackInTheWorld(string drawing, string told)
    {
        using var game = Enter(drawing, 0, false);
        if (told != "nobody left") game.Game.Until(() => game.Scene.Find<ChessPieceBubble>()?.Title == told);
        WaitForWorld(game);
        Assert.False(Rules(game).IsWon);
        Assert.Equal(new Cell(0, 0), game.Leader.Cell);
        game.Game.ExpectNoFailures();
    }

    [Fact]
    public void AMoveThatExposesTheKingIsShownAndTakenBack()
    {
        using var game = Enter(Pinned, 1);
        var (rook, pawn) = (Find(game, "black", "r"), Find(game, "white", "p"));
        var queen = Find(game, "white", "q");
        // Only what it may do is marked.
        Tap(game, rook.Cell);
        var markers = Rules(game).Thing.Descendant("Markers")!.Get<BoardHighlight>()[rook];
        Assert.Equal(["3,0"], markers.Select(marker => Cell.At(marker.Position).ToString()).Distinct());
        Move(game, new Cell(2, 0), new Cell(2, 2));
        Assert.Equal(("2,0", "2,2", "3,0"), (rook.Cell.ToString(), pawn.Cell.ToString(), queen.Cell.ToString()));
        Assert.True(pawn.IsAwake && !rook.HasMoved);
        Assert.Equal(System.Numerics.Vector2.One, pawn.Thing.Scale);

        Move(game, new Cell(2, 0), new Cell(3, 0));
        Assert.False(queen.IsAwake);
        game.Game.ExpectNoFailures();
    }

    [Fact]
    public void ABattleThatWasLeftIsFoughtAgainFromTheStart()
    {
        using var game = Enter(Pinned, 1);
        Move(game, new Cell(2, 0), new Cell(3, 0));
        game.Game.Tap("leave");
        game.Game.Wait(4);
        Assert.True(Rules(game).PlayerTurn);
        // The last touch comes too late: a child taps faster than a battle ends.
        game.Game.Tap("leave");
        game.Game.Tap("leave");
        game.Game.Do(() => Rules(game).Leave());
        WaitForWorld(game);
        Assert.Equal(new Cell(0, 1), game.Leader.Cell);
        Assert.Empty(game.Board.Controller!.Switcher.PlayerMoves);
        Assert.Equal(["p_white", "q_white", "r_white"], game.Find("Arena").GetPieces().Select(piece => piece.Thing.Name).Order());

        game.Tap(1, 1);
        WaitForTurn(game);
        Assert.Equal(2, game.Find("Arena").GetPieces().Count(piece => piece.Team == "black"));
        Assert.Equal("3,0", Find(game, "white", "q").Cell.ToString());
        Assert.Single(Find(game, "white", "p").MoveProviders);
        game.Game.ExpectNoFailures();
    }

    [Fact]
    public void TheBannerGoesWithAFightThatIsLeftAtOnce()
    {
        using var game = Enter(Pinned, 1, wait: false);
        var banner = game.Scene.Find<BattleFlagView>()!;
        game.Game.Until(() => banner.Visible);
        game.Game.Do(() => Rules(game).Leave());
        Assert.False(banner.Visible);
    }

    /// <summary>The night rook gives check, from which only the king can run.</summary>
    [Fact]
    public void NobodyIsChosenForTheChildWhoMustNotMove()
    {
        using var game = Enter("##r.#|###.#|.R.M.", 0);
        Assert.Equal("k", Rules(game).Selected?.PieceName);
    }

    /// <summary>Only who wins now is paid, and the field stays open to the world.</summary>
    [Fact]
    public void ALostRematchTakesNothingBackAndPaysNothing()
    {
        using var game = Enter("...|R.p", 1);
        Tap(game, new Cell(1, 0));
        Tap(game, new Cell(3, 0));
        WaitForWorld(game);
        var guard = PlaceGuard(game, new Cell(4, 1));
        Challenge(game, guard);
        Assert.Equal(2, game.Find("Arena").GetPieces().Count);

        game.Game.Do(() => Rules(game).Leave());
        WaitForWorld(game);
        Assert.True(Rules(game).IsWon && game.Find("Arena").Composite);
        Assert.Equal(new Cell(3, 0), game.Leader.Cell);
        Assert.Equal([guard, game.Leader], game.Board.GetPieces().OrderBy(piece => piece.Thing.Name));
        game.Game.ExpectNoFailures();
    }

    [Fact]
    public void APawnBecomesAQueenOnItsSquare()
    {
        using var game = Enter(".+.#k.|.P.#..|M..#..", 0);
        Move(game, new Cell(2, 1), new Cell(2, 2));
        Assert.Equal("2,2", Find(game, "black", "q").Cell.ToString());
        Assert.NotEmpty(Find(game, "black", "q").ComputeMoves(game.Find("Arena")));
        game.Game.ExpectNoFailures();
    }

    [Fact]
    public void ARabbitRunsItsRoundUntilItIsHugged()
    {
        var path = new Cell[] { new(5, 4), new(5, 2), new(5, 0), new(3, 0), new(3, 2), new(3, 4) };
        using var game = Enter("#.h...|..x.x.|M.....|R.x.x.|#.....", 2, rules: "Hunt", change: plan =>
            plan with { Things = [.. plan.Things.Select(thing => thing with { Waypoints = path })] });
        var rabbit = game.Find("Arena").Thing.Descendant("rabbit")!;
        Move(game, new Cell(1, 1), new Cell(2, 1));
        Move(game, new Cell(2, 1), new Cell(2, 0));
        Assert.Equal("5,0", rabbit.Get<BoardPiece>().Cell.ToString());
        Tap(game, new Cell(2, 0));
        Tap(game, new Cell(5, 0));
        game.Game.Until(() => rabbit.Get<BoardPiece>().Mood == Mood.Happy);
        Assert.Equal(0, rabbit.Descendant("Bandage")!.Scale.X);
        WaitForWorld(game);
        Assert.All(game.Find("Arena").Pieces, piece => Assert.True(piece.IsAlive));
        Assert.Equal((true, "5,0"), (Rules(game).IsWon, game.Leader.Cell.ToString()));
        game.Game.ExpectNoFailures();
    }

    /// <summary>The field of the last battle is closed, until the guard before it is challenged.</summary>
    [Fact]
    public void TheFortressChangesWithTheFirstWin()
    {
        using var game = new BoardGame(
            BoardGame.Read("K.", "World").With(BoardGame.Read("R.p", "Final battle", "Arena", new Cell(2, 0))), Install);
        var (throne, happyKing, villain) = (new Thing("Throne"), new Thing("King"), new Thing("Villain"));
        var fortress = new Fortress { FinalBattle = Rules(game), ThereAfterwards = [throne, happyKing], ThereBefore = [villain] };
        game.Game.Do(() => game.Scene.Add(new Thing("Fortress", fortress) { throne, happyKing, villain }));
        game.Game.Step(5);
        Assert.Equal((false, false, true), (throne.Active, happyKing.Active, villain.Active));
        Assert.Single(game.Board.GetPieces());

        var guard = PlaceGuard(game, new Cell(1, 0));
        Challenge(game, guard);
        game.Game.Do(() => Rules(game).Leave());
        WaitForWorld(game);
        Assert.Equal((0, false), (fortress.WonCount, fortress.FinalBattleWon));

        for (var wins = 1; wins <= 2; wins++)
        {
            Challenge(game, guard);
            Tap(game, new Cell(2, 0));
            Tap(game, new Cell(4, 0));
            WaitForWorld(game);
            Assert.Equal((wins, true), (fortress.WonCount, fortress.FinalBattleWon));
            Assert.Equal((true, true, false), (throne.Active, happyKing.Active, villain.Active));
            foreach (var x in new[] { 3, 2 })
            {
                game.Tap(x, 0);
                game.Game.Until(() => game.Leader.Cell == new Cell(x, 0));
            }
        }

        // Somebody closed the game between the victory and its celebration.
        var later = new Fortress { FinalBattle = Rules(game) };
        game.Game.Do(() => game.Scene.Add(new Thing("Later", later)));
        game.Game.Step();
        Assert.Equal((1, true), (later.WonCount, later.FinalBattleWon));
        game.Game.ExpectNoFailures();
    }

    [Fact]
    public void TheChildPlaysOnWhenTheOtherSideBreaks()
    {
        using var game = Enter("M...|...k", 0, rules: "Broken");
        Move(game, new Cell(1, 1), new Cell(1, 0));
        Move(game, new Cell(1, 0), new Cell(2, 1));
        Assert.Equal("2,1", Find(game, "black", "k").Cell.ToString());
        Assert.All(game.Game.Failures, line => Assert.Contains("out of order", line));
        game.Game.Do(() => Rules(game).Leave());
        WaitForWorld(game);
    }

    [Fact]
    public void TheChildPlaysOnWhenItsWayBackBreaksOff()
    {
        using var game = Enter("M...|...k", 0);
        game.Game.Do(() =>
        {
            game.Leader.Animator!.Remove();
            game.Leader.Thing.Add(new Forgetful());
            Rules(game).Leave();
        });
        WaitForWorld(game);
        Assert.Contains(game.Game.Failures, line => line.Contains("The end of"));
    }

    private static BoardGame Enter(string drawing, int row, bool wait = true, string rules = "Battle",
        Func<BoardPlan, BoardPlan>? change = null, bool? bayIsPart = null)
    {
        var world = BoardGame.Read("K" + new string(' ', drawing.IndexOf('|')) + ".", "World", corner: new Cell(0, row));
        var arena = BoardGame.Read(drawing.Replace('|', '/'), rules, "Arena", new Cell(1, 0));
        if (change is not null) arena = change(arena);
        if (bayIsPart is { } isPart) arena = new BoardPlan("Bay") { Map = "Bay", Composite = isPart, SubBoards = [arena] };
        var game = new BoardGame(world.With(arena), Install);
        game.Game.Step(5);
        if (Rules(game).Thing.Find<BattleAnnouncer>() is { } announcer)
        {
            (announcer.BubbleCheckSentence, announcer.BubbleCheckMateSentence, announcer.BubbleStaleMateSentence) = (
                "check", "checkmate", "stalemate");
        }
        game.Tap(1, row);
        if (wait) WaitForTurn(game);
        else game.Game.Until(() => game.Find("Arena").Controller!.CurrentState != BoardController.State.StandingBy);
        return game;
    }

    private static void Install(Game game)
    {
        game.Services.Bind(new InventorySystem(new InventorySystemSettings(new Inventory("Empty"))));
        var items = new BoardPieceItemSystem();
        game.Services.Bind(items);
        game.Scenes.Home.Add(new Thing("Items", items));
        game.Content.Add("coin", new Item("coin", new ItemType("Coins"))
        {
            ItemTemplate = () => new Thing(
                "Prize", new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true }, new BoardPieceItem()),
        });
        game.Content.Add<RulesTemplate>("Bare", _ => new Thing("Rules", new BattleRuler(), new HuntSubRules()));
        game.Content.Add<RulesTemplate>("Broken", _ => new Thing("Rules", new BattleRuler(), new Broken()));
    }

    /// <summary>Puts something on a cell that starts the battle.</summary>
    private static BoardPiece PlaceGuard(BoardGame game, Cell cell)
    {
        var guard = new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Cell = cell };
        game.Game.Do(() =>
        {
            game.Board.Thing.Add(
                new Thing("Guard", guard, new InteractorLaunchBattle { BattleBoard = game.Find("Arena") }) { Position = cell.Centre });
            game.Board.AddPiece(guard);
        });
        return guard;
    }

    private static void Challenge(BoardGame game, BoardPiece guard)
    {
        game.Tap(guard.Cell.X, guard.Cell.Y);
        game.Game.Until(() => !game.Find("Arena").Composite);
        WaitForTurn(game);
    }

    private static BattleRuler Rules(BoardGame game) => game.Find("Arena").Thing.FindBelow<BattleRuler>(asleepToo: true)!;

    private static BoardPiece Find(BoardGame game, string team, string name) =>
        game.Find("Arena").Pieces.Single(piece => piece.PieceName == name && piece.Team == team);

    private static void WaitForTurn(BoardGame game) => game.Game.Until(() =>
        game.Find("Arena").Controller!.CurrentState == BoardController.State.Playing && Rules(game).PlayerTurn, 30);

    private static void WaitForWorld(BoardGame game)
    {
        var rules = game.Board.Thing.FindBelow<LeaderModeRules>()!;
        game.Game.Until(() => game.Board.Controller!.CurrentState == BoardController.State.Playing && rules.PlayerTurn, 30);
    }

    private static void Tap(BoardGame game, Cell cell)
    {
        game.Tap(cell.X, cell.Y);
        game.Game.Until(() => game.Find("Arena").Controller!.Moves.Count == 0);
    }

    private static void Move(BoardGame game, Cell from, Cell to)
    {
        Tap(game, from);
        Tap(game, to);
        WaitForTurn(game);
    }

    /// <summary>Waits for something that will never come to its end.</summary>
    private sealed class Forgetful : BoardPieceAnimator
    {
        public override async Task Move(System.Numerics.Vector2 from, System.Numerics.Vector2 to, float speed = 1)
        {
            var walk = Run(async () => await Seconds(1));
            walk.Stop();
            await walk;
        }
    }

    private sealed class Broken : BattleSubRuler
    {
        public override Task<BoardMove?> TakeTurn(Board board) => throw new InvalidOperationException("out of order");
    }
}
