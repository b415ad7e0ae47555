using static Pawnhollow.Tests.Arena;

namespace Pawnhollow.Tests;

/// <summary>Battles by their rules alone. Banner, speech bubbles and markers only listen, so they are not needed.</summary>
public sealed class BattleRulerTests
{
    /// <summary>The enemy king has only one move. Then the rook captures the pawn with check, and the crown is no longer guarded.</summary>
    [Fact]
    public void Battle_can_be_won_without_rendering()
    {
        using var game = Enter("#...#|.R.p#|.M.kC|..#.#|#...#", 2);
        Move(game, new Cell(2, 3), new Cell(4, 3));
        Move(game, new Cell(4, 3), new Cell(4, 2));
        Tap(game, new Cell(4, 2));
        Tap(game, new Cell(5, 2));
        WaitForWorld(game);
        Assert.Equal((true, new Cell(5, 2)), (Ruler(game).IsWon, game.PlayerPiece.Cell));
        game.Game.ExpectNoFailures();
    }

    /// <summary>
    /// The enemy rook gives check, and only the king can move, so it is selected automatically. Without check, the player selects a
    /// piece.
    /// </summary>
    [Theory]
    [InlineData("##r.#|###.#|.R.M.", "k")]
    [InlineData("##r.#|#####|.R.M.", null)]
    public void Only_movable_piece_is_selected_automatically(string field, string? chosen)
    {
        using var game = Enter(field, 0);
        Assert.Equal(chosen, Ruler(game).Selected?.PieceName);
    }

    /// <summary>The rook can capture the pawn, whose head overlaps the cell behind it. The rook can't reach that cell.</summary>
    [Theory]
    [InlineData(0.1f, true)]
    [InlineData(0.45f, false)]
    public void Enemy_is_captured_by_touch_on_face_not_behind_it(float above, bool isCaptured)
    {
        using var game = Enter("M..|R.p", 1);
        var pawn = Find(game, "white", "p");
        Tap(game, Find(game, "black", "r").Cell);
        Touch(game, pawn.Cell, above);
        Assert.Equal(isCaptured, !Ruler(game).PlayerTurn);
    }

    /// <summary>The head of the king overlaps the cell of the pawn behind it. The rook could move behind the bishop.</summary>
    [Theory]
    [InlineData("k", 0.1f, "k")]
    [InlineData("k", 0.45f, "p")]
    [InlineData("b", 0.1f, "b")]
    [InlineData("b", 0.45f, null)]
    public void Own_piece_is_selected_by_touch_on_its_head(string piece, float above, string? selected)
    {
        using var game = Enter(".P.R##|.MB.#p", 0);
        Tap(game, Find(game, "black", "r").Cell);
        Touch(game, Find(game, "black", piece).Cell, above);
        Assert.Equal(selected, Ruler(game).Selected?.PieceName);
    }

    /// <summary>Only a rematch that is won is rewarded. After a loss, the board stays open to the world.</summary>
    [Fact]
    public void Lost_rematch_keeps_board_open_and_gives_no_reward()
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
        Assert.Equal(new Cell(3, 0), game.PlayerPiece.Cell);
        Assert.Equal([guard, game.PlayerPiece], game.Board.GetPieces().OrderBy(piece => piece.GameObject.Name));
        game.Game.ExpectNoFailures();
    }

    /// <summary>The bishop is the nearest piece to the touch, but does not take part in a battle of toys.</summary>
    [Fact]
    public void Touch_beside_pieces_selects_one_that_fights()
    {
        var toys = new BoardPieceType("Toys");
        using var game = Arena.Enter("k....|.....|Q.BR.", 0, rules: "Toys",
            install: game => game.Content.Add<RulesTemplate>("Toys", _ => new GameObject("Rules", new BattleRuler { ChessPieceType = toys }, new BattleOpponent())),
            prepare: game =>
            {
                foreach (var piece in game.Find("Arena").Pieces.Where(piece => piece.PieceName != "b")) piece.Type = toys;
            });
        Tap(game, new Cell(3, 1));
        Assert.Equal("r", Ruler(game).Selected?.PieceName);
        // The head overlaps the cell behind, to which the rook could move.
        Touch(game, new Cell(4, 0), 0.1f);
        Assert.Equal("r", Ruler(game).Selected?.PieceName);
    }

    /// <summary>In the world, the icon on the cell would look like an offer to promote the king.</summary>
    [Fact]
    public void Promotion_cell_is_active_only_during_battle()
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

    /// <summary>
    /// The rook captures a pawn on spikes. Both return to their cells, the rook counts as unmoved, and it is still the player's turn.
    /// </summary>
    [Fact]
    public void Piece_that_stops_on_spikes_returns_and_may_move_again()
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

    /// <summary>The enemy king could only move onto the spikes, so it stays where it is.</summary>
    [Fact]
    public void Opponent_does_not_move_onto_spikes()
    {
        using var game = Enter("...#|M.#^|..#k", 1);
        Assert.Equal(new Cell(4, 0), Find(game, "white", "k").Cell);
        game.Game.ExpectNoFailures();
    }

    /// <summary>
    /// `expected` lists the log entries: state of the opponent's king (-1 if nothing can move), kind of turn, state of the player's king.
    /// </summary>
    [Theory]
    [InlineData("M...|...k", "KingIA_State : 0, IA Classic, KingIA_State : 0")]
    [InlineData("M...|...p", "KingIA_State : -1, IA Classic, KingIA_State : 0")]
    [InlineData("##r.#|###.#|...M.", "KingIA_State : 0, IA Classic, KingIA_State : 1")]
    [InlineData("M...|...h", "KingIA_State : 0, IA Rabbit, KingIA_State : 0")]
    public void Opponent_turn_writes_its_search_to_log(string field, string expected)
    {
        using var game = Enter(field, 0);
        Assert.Equal(expected, string.Join(", ", game.Game.Lines.Select(line => line.Message).Where(line => line.Contains("IA"))));
    }

    [Fact]
    public void Pawn_becomes_queen_on_promotion_cell()
    {
        using var game = Enter(".+.#k.|.P.#..|M..#..", 0);
        Move(game, new Cell(2, 1), new Cell(2, 2));
        Assert.Equal("2,2", Find(game, "black", "q").Cell.ToString());
        Assert.NotEmpty(Find(game, "black", "q").ComputeMoves(game.Find("Arena")));
        game.Game.ExpectNoFailures();
    }

    [Fact]
    public void Fortress_changes_after_first_victory()
    {
        using var game = new BoardGame(
            BoardGame.Read("K.", "World").With(BoardGame.Read("R.p", "Final battle", "Arena", new Cell(2, 0))), Install);
        var (throne, happyKing, villain) = (new GameObject("Throne"), new GameObject("King"), new GameObject("Villain"));
        var fortress = new Fortress { FinalBattle = Ruler(game), VisibleAfterWin = [throne, happyKing], VisibleBeforeWin = [villain] };
        game.Game.RunOnMainThread(() => game.Scene.Add(new GameObject("Fortress", fortress) { throne, happyKing, villain }));
        game.Game.Step(5);
        Assert.Equal((false, false, true), (throne.Active, happyKing.Active, villain.Active));
        Assert.Single(game.Board.GetPieces());

        // The player enters the final battle by challenging the guard in front of its board.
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
                game.Game.Until(() => game.PlayerPiece.Cell == new Cell(x, 0));
            }
        }

        // The game was closed between the victory and its celebration.
        var later = new Fortress { FinalBattle = Ruler(game) };
        game.Game.RunOnMainThread(() => game.Scene.Add(new GameObject("Later", later)));
        game.Game.Step();
        Assert.Equal((1, true), (later.WonCount, later.FinalBattleWon));
        game.Game.ExpectNoFailures();
    }

    [Fact]
    public void Battle_continues_when_opponent_throws()
    {
        using var game = Arena.Enter("M...|...k", 0, Install, prepare: entered =>
        {
            var king = Find(entered, "white", "k");
            king.Animator?.Remove();
            king.GameObject.Add(new Broken());
        });
        Move(game, new Cell(1, 1), new Cell(1, 0));
        Move(game, new Cell(1, 0), new Cell(2, 1));
        Assert.Equal("2,1", Find(game, "black", "k").Cell.ToString());
        Assert.All(game.Game.Failures, line => Assert.Contains("out of order", line));
        game.Game.RunOnMainThread(() => Ruler(game).Leave());
        WaitForWorld(game);
    }

    /// <summary>Angry pieces would tell the player that the opponent can't move, but it only failed to find a move.</summary>
    [Fact]
    public void Failed_move_search_skips_turn_without_angry_pieces()
    {
        using var game = Arena.Enter("..k|R..", 0, Install, wait: false, prepare: entered =>
            Find(entered, "white", "k").AddMoveProvider(new BoardPieceMoveProvider { Directions = new UnreadableOnce() }));
        var king = Find(game, "white", "k");
        var moods = new HashSet<Mood>();
        game.Game.Until(() =>
        {
            moods.Add(king.Mood);
            return Ruler(game).PlayerTurn;
        }, 30);
        Assert.Equal([Mood.Calm], moods);
        Assert.Contains("move search", Assert.Single(game.Game.Failures));
        Move(game, new Cell(1, 0), new Cell(1, 1));
        Assert.NotEqual(new Cell(3, 1), king.Cell);
    }

    [Fact]
    public void Player_returns_to_world_when_end_of_battle_fails()
    {
        using var game = Enter("M...|...k", 0);
        game.Game.RunOnMainThread(() =>
        {
            game.PlayerPiece.Animator!.Remove();
            game.PlayerPiece.GameObject.Add(new Forgetful());
            Ruler(game).Leave();
        });
        WaitForWorld(game);
        Assert.Contains(game.Game.Failures, line => line.Contains("player returns to the world"));
    }

    /// <summary>Touches the arena above the far edge of a cell, where the head of a piece on it is.</summary>
    private static void Touch(BoardGame game, Cell cell, float above)
    {
        var point = cell.Centre + new System.Numerics.Vector2(0, Units.CellDepth / 2 + above);
        game.Game.RunOnMainThread(() => game.Find("Arena").Touch(point));
        game.Game.Until(() => game.Find("Arena").Controller!.Moves.Count == 0);
    }

    /// <summary>Places an object on a cell that starts the battle.</summary>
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
    private static BoardGame Enter(string drawing, int row) => Arena.Enter(drawing, row, Install);

    private static void Install(Game game)
    {
        game.Services.Bind<IRewardService>().From(new FakeRewardService());
    }

    /// <summary>Makes every move fail, because it awaits a routine that was stopped.</summary>
    private sealed class Forgetful : BoardPieceAnimator
    {
        public override async Task Move(System.Numerics.Vector2 from, System.Numerics.Vector2 to, float speed = 1)
        {
            var walk = Run(async () => await Seconds(1));
            walk.Stop();
            await walk;
        }
    }

    /// <summary>Directions of a movement rule that make the first move search fail.</summary>
    private sealed class UnreadableOnce : List<RelativePos>, IEnumerable<RelativePos>
    {
        private bool hasFailed;

        IEnumerator<RelativePos> IEnumerable<RelativePos>.GetEnumerator()
        {
            if (hasFailed) return GetEnumerator();
            hasFailed = true;
            throw new InvalidOperationException("out of order");
        }
    }

    private sealed class Broken : BoardPieceAnimator
    {
        public override Task Move(System.Numerics.Vector2 from, System.Numerics.Vector2 to, float speed = 1) =>
            throw new InvalidOperationException("out of order");
    }
}
