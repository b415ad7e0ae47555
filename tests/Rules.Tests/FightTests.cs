using static Pawnhollow.Tests.Arena;

namespace Pawnhollow.Tests;

/// <summary>Battles by their rules alone: banner, bubbles and markers only listen.</summary>
public sealed class FightTests
{
    /// <summary>The night king has only one move. Then the rook takes the pawn with check, and the crown stands alone.</summary>
    [Fact]
    public void NobodyNeedsToShowABattle()
    {
        using var game = Enter("#...#|.R.p#|.M.kC|..#.#|#...#", 2);
        Move(game, new Cell(2, 3), new Cell(4, 3));
        Move(game, new Cell(4, 3), new Cell(4, 2));
        Tap(game, new Cell(4, 2));
        Tap(game, new Cell(5, 2));
        WaitForWorld(game);
        Assert.Equal((true, new Cell(5, 2)), (Ruler(game).IsWon, game.Leader.Cell));
        game.Game.ExpectNoFailures();
    }

    /// <summary>The night rook gives check, from which only the king can run. Without it the child chooses who moves.</summary>
    [Theory]
    [InlineData("##r.#|###.#|.R.M.", "k")]
    [InlineData("##r.#|#####|.R.M.", null)]
    public void OnlyWhoMovesAloneIsChosenForTheChild(string field, string? chosen)
    {
        using var game = Enter(field, 0);
        Assert.Equal(chosen, Ruler(game).Selected?.PieceName);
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

        game.Game.RunOnMainThread(() => Ruler(game).Leave());
        WaitForWorld(game);
        Assert.True(Ruler(game).IsWon && game.Find("Arena").Composite);
        Assert.Equal(new Cell(3, 0), game.Leader.Cell);
        Assert.Equal([guard, game.Leader], game.Board.GetPieces().OrderBy(piece => piece.GameObject.Name));
        game.Game.ExpectNoFailures();
    }

    /// <summary>In the world its flower would promise something to the king.</summary>
    [Fact]
    public void ASquareOfPromotionIsThereOnlyForFights()
    {
        using var game = Enter("+..|R.p", 1);
        var square = game.Find("Arena").Pieces.Single(piece => piece.GameObject.Name == "Promotion");
        Assert.True(square.IsAwake);
        Tap(game, new Cell(1, 0));
        Tap(game, new Cell(3, 0));
        WaitForWorld(game);
        Assert.False(square.IsAwake);
        Challenge(game, PlaceGuard(game, new Cell(4, 1)));
        Assert.True(square.IsAwake);
        game.Game.ExpectNoFailures();
    }

    /// <summary>The rook takes a pawn there. Both are back, it has never moved, and it is still the child's turn.</summary>
    [Fact]
    public void AFighterWhoStopsOnSpikesComesBackAndMayMoveAgain()
    {
        using var game = Enter("R.^.k|...p.|M..#.", 0);
        var (rook, pawn, spikes) = (Find(game, "black", "r"), Find(game, "white", "p"), new Cell(3, 2));
        pawn.Cell = spikes;
        Move(game, rook.Cell, spikes);
        Assert.Equal((new Cell(1, 2), false, false), (rook.Cell, rook.IsTrapped, rook.HasMoved));
        Assert.Equal((spikes, true), (pawn.Cell, game.Find("Arena").ContainsPiece(pawn)));
        Assert.All([rook, pawn], piece => Assert.Equal((true, 1f), (piece.IsAwake, piece.GameObject.Scale.X)));
        game.Game.ExpectNoFailures();
    }

    /// <summary>The night king can only go onto the spikes, so he stays where he is.</summary>
    [Fact]
    public void TheOtherSideKnowsWhereTheSpikesAre()
    {
        using var game = Enter("...#|M.#^|..#k", 1);
        Assert.Equal(new Cell(4, 0), Find(game, "white", "k").Cell);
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

    /// <summary>The field of the last battle is closed, until the guard before it is challenged.</summary>
    [Fact]
    public void TheFortressChangesWithTheFirstWin()
    {
        using var game = new BoardGame(
            BoardGame.Read("K.", "World").With(BoardGame.Read("R.p", "Final battle", "Arena", new Cell(2, 0))), Install);
        var (throne, happyKing, villain) = (new GameObject("Throne"), new GameObject("King"), new GameObject("Villain"));
        var fortress = new Fortress { FinalBattle = Ruler(game), ThereAfterwards = [throne, happyKing], ThereBefore = [villain] };
        game.Game.RunOnMainThread(() => game.Scene.Add(new GameObject("Fortress", fortress) { throne, happyKing, villain }));
        game.Game.Step(5);
        Assert.Equal((false, false, true), (throne.Active, happyKing.Active, villain.Active));
        Assert.Single(game.Board.GetPieces());

        var guard = PlaceGuard(game, new Cell(1, 0));
        Challenge(game, guard);
        game.Game.RunOnMainThread(() => Ruler(game).Leave());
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
        var later = new Fortress { FinalBattle = Ruler(game) };
        game.Game.RunOnMainThread(() => game.Scene.Add(new GameObject("Later", later)));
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
        game.Game.RunOnMainThread(() => Ruler(game).Leave());
        WaitForWorld(game);
    }

    [Fact]
    public void TheChildPlaysOnWhenItsWayBackBreaksOff()
    {
        using var game = Enter("M...|...k", 0);
        game.Game.RunOnMainThread(() =>
        {
            game.Leader.Animator!.Remove();
            game.Leader.GameObject.Add(new Forgetful());
            Ruler(game).Leave();
        });
        WaitForWorld(game);
        Assert.Contains(game.Game.Failures, line => line.Contains("The end of"));
    }
    /// <summary>Puts something on a cell that starts the battle.</summary>
    private static BoardPiece PlaceGuard(BoardGame game, Cell cell)
    {
        var guard = new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Cell = cell };
        game.Game.RunOnMainThread(() =>
        {
            game.Board.GameObject.Add(
                new GameObject("Guard", guard, new InteractorLaunchBattle { BattleBoard = game.Find("Arena") }) { Position = cell.Centre });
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
    private static BoardGame Enter(string drawing, int row, string rules = "Battle") => Arena.Enter(drawing, row, Install, rules: rules);

    private static void Install(Game game)
    {
        game.Services.Bind<IRewardService>().From(new FakeRewardService());
        game.Content.Add<RulesTemplate>("Broken", _ => new GameObject("Rules", new BattleRuler(), new Broken()));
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
