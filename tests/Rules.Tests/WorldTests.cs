namespace Pawnhollow.Tests;

/// <summary>The player's piece moves through the world.</summary>
public sealed class WorldTests
{
    [Theory]
    [InlineData("k", "1,2")]
    [InlineData("q", "4,4")]
    [InlineData("r", "4,1")]
    [InlineData("b", "3,3")]
    [InlineData("p", "1,3")]
    public void Player_piece_moves_to_reachable_cell_nearest_to_tap(string kind, string expected)
    {
        using var game = Play(".....|.....|.....|.K...|.....");
        game.Game.RunOnMainThread(() => game.Board.Controller!.Switcher.SwitchPiece(kind));
        var goal = kind switch
        {
            "r" => new Cell(4, 1),
            "k" or "p" => new Cell(1, 4),
            "b" => new Cell(3, 3),
            _ => new Cell(4, 4),
        };
        game.Walk(goal);
        Assert.Equal(expected, game.PlayerPiece.Cell.ToString());
        Assert.Equal(game.PlayerPiece.Cell.Centre, game.PlayerPiece.GameObject.WorldPosition);
        game.Game.ExpectNoFailures();
    }

    /// <summary>
    /// The first move often leads away from the cell: it is beside a knight, or around a corner. If the piece only got as near as possible, it
    /// would stay or move back and forth.
    /// </summary>
    [Theory]
    [InlineData("n", ".......|.......|.......|.K.....|.......", 2, 4, 2)]
    [InlineData("n", ".......|.......|.......|.K.....|.......", 1, 2, 3)]
    [InlineData("n", ".......|.......|.......|.K.....|.......", 6, 4, 4)]
    [InlineData("r", "K#.|...", 2, 1, 3)]
    [InlineData("k", "K#.|.#.|...", 2, 2, 4)]
    public void Piece_reaches_far_cell_by_repeated_taps(string kind, string drawing, int x, int y, int taps)
    {
        using var game = Play(drawing);
        game.Game.RunOnMainThread(() => game.Board.Controller!.Switcher.SwitchPiece(kind));
        for (var i = 0; i < taps; i++) game.Walk(new Cell(x, y));
        game.Game.ExpectNoFailures();
        Assert.Equal(new Cell(x, y), game.PlayerPiece.Cell);
    }

    /// <summary>The rook attacks 1,1, which is on the shortest path.</summary>
    [Fact]
    public void Careful_king_never_steps_onto_attacked_cell_on_its_way()
    {
        using var game = Play("K#.|...|.r.");
        game.PlayerPiece.MoveProviders = [ChessRules.CarefulKing];
        game.Walk(new Cell(2, 2));
        Assert.Equal(new Cell(0, 1), game.PlayerPiece.Cell);
    }

    /// <summary>The spikes toggle with each move, so they block the path whenever the king stands before them.</summary>
    [Fact]
    public void Repeated_taps_behind_spikes_never_move_piece_to_and_fro()
    {
        using var game = Play("K#.|.#.|.^.");
        game.PieceAt(1, 0).IsKnownToPlayer = true;
        for (var i = 0; i < 6; i++) game.Walk(new Cell(2, 2));
        Assert.Single(game.Board.Controller!.Switcher.PlayerMoves);
        game.Game.ExpectNoFailures();
    }

    /// <summary>The king steps to 1,0 on his way to 2,2. The rook gets there only by the cell from which he came.</summary>
    [Fact]
    public void Other_piece_may_return_to_where_the_last_one_came_from()
    {
        using var game = Play("...|.#.|K.#");
        game.Walk(new Cell(2, 1));
        Assert.Equal(new Cell(1, 0), game.PlayerPiece.Cell);
        game.Game.RunOnMainThread(() => game.Board.Controller!.Switcher.SwitchPiece("r"));
        game.Walk(new Cell(2, 1));
        Assert.Equal(new Cell(0, 0), game.PlayerPiece.Cell);
        game.Game.ExpectNoFailures();
    }

    /// <summary>A pawn can't come back, so a tap beside it or behind it must not send it forward.</summary>
    [Theory]
    [InlineData(0, 1, "1,1")]
    [InlineData(2, 1, "1,1")]
    [InlineData(1, 0, "1,1")]
    [InlineData(2, 2, "1,2")]
    public void Pawn_moves_only_towards_tap(int x, int y, string expected)
    {
        using var game = Play("...|...|.K.|...");
        game.Game.RunOnMainThread(() => game.Board.Controller!.Switcher.SwitchPiece("p"));
        game.Game.Step(5);
        game.Tap(x, y);
        game.Game.Wait(1);
        Assert.Equal(expected, game.PlayerPiece.Cell.ToString());
    }

    [Fact]
    public void Tap_on_player_piece_does_nothing()
    {
        using var game = Play("K..");
        game.Tap(0, 0);
        game.Game.Wait(0.5);
        Assert.Empty(game.Board.Controller!.Moves);
        Assert.Empty(game.Board.Controller.Switcher.PlayerMoves);
    }

    /// <summary>The crown overlaps the cell behind the king.</summary>
    [Theory]
    [InlineData(0.1f, 0)]
    [InlineData(0.45f, 1)]
    public void Player_piece_stays_when_its_head_is_touched(float above, int expected)
    {
        using var game = Play(".|K");
        game.Game.Step(5);
        game.Game.RunOnMainThread(() => game.Board.Touch(new System.Numerics.Vector2(0.5f, Units.CellDepth + above)));
        game.Game.Wait(0.5);
        Assert.Equal(new Cell(0, expected), game.PlayerPiece.Cell);
    }

    /// <summary>The rook captures the pawn, then the queen captures the rook. All pieces return to their cells.</summary>
    [Fact]
    public void Captured_player_returns_and_its_captures_are_undone()
    {
        using var game = Play("K.p..q|......");
        var (pawn, queen) = (game.PieceAt(2, 1), game.PieceAt(5, 1));
        game.AddBehaviors(queen, new BehaviorAggressive());
        game.Game.RunOnMainThread(() => game.Board.Controller!.Switcher.SwitchPiece("r"));
        game.Walk(new Cell(2, 1));
        Assert.Equal((new Cell(0, 1), new Cell(2, 1), new Cell(5, 1)), (game.PlayerPiece.Cell, pawn.Cell, queen.Cell));
        Assert.All([game.PlayerPiece, pawn, queen], piece =>
        {
            Assert.True(piece.IsAwake && game.Board.ContainsPiece(piece));
            Assert.Equal(System.Numerics.Vector2.One, piece.GameObject.Scale);
        });
        game.Game.ExpectNoFailures();
    }

    /// <summary>The rook captures the pawn. The knight swaps places with the rook, and the queen captures the rook there.</summary>
    [Fact]
    public void Undo_frees_cell_before_restoring_captured_piece()
    {
        using var game = Play("K.p..|.....|..n.q");
        var (pawn, knight, queen) = (game.PieceAt(2, 2), game.PieceAt(2, 0), game.PieceAt(4, 0));
        knight.Type = new BoardPieceType("Sleepwalker", 1);
        game.AddBehaviors(knight, new Act(() => (knight.Cell, game.PlayerPiece.Cell) = (game.PlayerPiece.Cell, knight.Cell)));
        game.AddBehaviors(queen, new BehaviorAggressive());
        game.Game.RunOnMainThread(() => game.Board.Controller!.Switcher.SwitchPiece("r"));
        game.Walk(new Cell(2, 2));
        Assert.Equal("0,2 2,2 2,0 4,0", $"{game.PlayerPiece.Cell} {pawn.Cell} {knight.Cell} {queen.Cell}");
        Assert.True(pawn.IsAwake && game.Board.ContainsPiece(pawn));
        game.Game.ExpectNoFailures();
    }

    /// <summary>One piece waits behind another. A piece that moves without checking for room has to step aside.</summary>
    [Fact]
    public void Moving_pieces_never_share_a_cell()
    {
        using var game = Play("n.b..|.....|K....");
        var (knight, bishop) = (game.PieceAt(0, 2), game.PieceAt(2, 2));
        game.AddBehaviors(knight, new Follow(new Cell(2, 2)));
        game.Walk(new Cell(1, 0));
        Assert.Equal(new Cell(0, 2), knight.Cell);
        game.AddBehaviors(bishop, new Act(() => bishop.Cell = game.PlayerPiece.Cell));
        game.Walk(new Cell(2, 0));
        Assert.Equal((new Cell(2, 0), 1), (game.PlayerPiece.Cell, (bishop.Cell - game.PlayerPiece.Cell).Steps));
        game.Game.Until(() => bishop.GameObject.WorldPosition == bishop.Cell.Centre);
        game.Game.ExpectNoFailures();
    }

    [Fact]
    public void Player_cannot_move_onto_piece_that_is_not_eatable()
    {
        using var game = Play("K.r");
        game.PieceAt(2, 0).Eatable = false;
        game.Walk(new Cell(1, 0));
        game.Walk(new Cell(2, 0));
        Assert.Equal(new Cell(1, 0), game.PlayerPiece.Cell);
        Assert.Single(game.Board.Controller!.Switcher.PlayerMoves);
    }

    /// <summary>
    /// All three look along a row. Being captured by one queen makes the other queen known to the player, but not the rook.
    /// </summary>
    [Fact]
    public void Capture_makes_all_enemies_of_same_kind_known()
    {
        using var game = Play("....q|....r|K....|....q");
        foreach (var (x, y) in new[] { (4, 3), (4, 2), (4, 0) })
            game.PieceAt(x, y).MoveProviders = [new() { Directions = [new(-1, 0)] }];
        foreach (var (x, y) in new[] { (4, 3), (4, 2), (4, 0) }) game.AddBehaviors(game.PieceAt(x, y), new BehaviorLookout());
        game.Walk(new Cell(1, 0));
        Assert.Equal((true, false, true), (game.PieceAt(4, 3).IsKnownToPlayer, game.PieceAt(4, 2).IsKnownToPlayer, game.PieceAt(4, 0).IsKnownToPlayer));
    }

    /// <summary>
    /// A tap beside the board moves the player to the nearest cell, but not onto spikes that the player knows. Only a tap on the spikes
    /// leads there.
    /// </summary>
    [Theory]
    [InlineData("..|Kv", 1, 1)]
    [InlineData("Kv", 0, 0)]
    public void Tap_beside_board_never_leads_into_known_danger(string drawing, int x, int y)
    {
        using var game = Play(drawing);
        var setsOff = 0;
        game.Board.Ruler!.Published += moment =>
        {
            if (moment is PlayEvent.MoveStarted(var piece, _) && piece == game.PlayerPiece) setsOff++;
            return Task.CompletedTask;
        };
        game.PieceAt(1, 0).IsKnownToPlayer = true;
        game.Walk(new Cell(9, 0));
        Assert.Equal((new Cell(x, y), x), (game.PlayerPiece.Cell, setsOff));
        // A tap on the spikes themselves does lead onto them.
        game.Walk(new Cell(1, 0));
        Assert.True(setsOff > x);
    }

    /// <summary>
    /// The picture of the gate on 0,0 is a little wider than its cell and covers the one behind it. After a touch beside it, the king comes
    /// nearer by another path or stays on 1,0.
    /// </summary>
    [Theory]
    [InlineData(0.5f, 0.4f, "0,0")]
    [InlineData(0.6f, 1.6f, "0,0")]
    [InlineData(-0.1f, 0.5f, "0,0")]
    [InlineData(0.5f, -0.1f, "1,0")]
    [InlineData(-1, 0.5f, "1,0")]
    [InlineData(-1, 2, "1,1")]
    public void Exit_is_entered_only_by_touching_its_gate(float x, float y, string expected)
    {
        using var game = Play("#..|oK.");
        game.Game.RunOnMainThread(() => game.PieceAt(0, 0).GameObject.Add(new Exit()));
        game.Game.Step(5);
        game.Game.RunOnMainThread(() => game.Board.Touch(new System.Numerics.Vector2(x, y)));
        game.Game.Wait(0.5);
        Assert.Equal(expected, game.PlayerPiece.Cell.ToString());
    }

    /// <summary>The coin is on the same cell as the king, and comes before it in the list of pieces.</summary>
    [Fact]
    public void Aggressive_piece_captures_king_on_walkable_object()
    {
        using var game = Play("oK|..|q.");
        game.AddBehaviors(game.PieceAt(0, 0), new BehaviorAggressive());
        game.Walk(new Cell(0, 2));
        Assert.Equal(new Cell(1, 2), game.PlayerPiece.Cell);
    }

    /// <summary>The king can't hide from the rook behind the cell that it leaves, now or in a later step of a path.</summary>
    [Theory]
    [InlineData("r.K..|.....", 2, 3, true)]
    [InlineData("r.K..|.....", 3, 4, true)]
    [InlineData("rxK..|.....", 2, 3, false)]
    [InlineData("r.Kn.|.....", 3, 4, false)]
    [InlineData("r.Kn.|.....", 2, 3, true)]
    public void Rook_threatens_cells_behind_the_piece_that_moves(string drawing, int from, int to, bool expected)
    {
        using var game = Play(drawing);
        var rook = game.PieceAt(0, 1);
        game.AddBehaviors(rook, new BehaviorLookout());
        var step = new PieceArrival("k", new Cell(from, 1), new Cell(to, 1)) { Current = game.PlayerPiece.Cell };
        Assert.Equal(expected, rook.Threatens(step, game.Board));
    }

    /// <summary>Spikes that also notice passing pieces capture only a piece that stops on them.</summary>
    [Theory]
    [InlineData(3, 3)]
    [InlineData(1, 0)]
    public void Spikes_capture_only_pieces_that_stop_on_them(int to, int expected)
    {
        using var game = Play("Kv..");
        game.PieceAt(1, 0).Traversable = true;
        game.Game.RunOnMainThread(() => game.Board.Controller!.Switcher.SwitchPiece("r"));
        game.Walk(new Cell(to, 0));
        game.Game.Wait(2);
        Assert.Equal((new Cell(expected, 0), false, 1f), (game.PlayerPiece.Cell, game.PlayerPiece.IsTrapped, game.PlayerPiece.GameObject.Scale.X));
        game.Game.ExpectNoFailures();
    }

    /// <summary>
    /// The crab captures the king on its next waypoint. Then it continues with the waypoint behind that cell, so it jumps over the king.
    /// </summary>
    [Fact]
    public void Patrol_captures_player_once_and_jumps_over_it_next_time()
    {
        using var game = Play("..n.|K...");
        var crab = game.PieceAt(2, 1);
        crab.MoveProviders = [new() { RelativesPositions = [new(-1, 0), new(-2, 0), new(1, 0), new(2, 0)] }];
        crab.Eatable = false;
        game.AddBehaviors(crab, new BehaviorPath { Path = [new(1, 1), new(0, 1), new(2, 1)], ChessPieceType = BoardPieceType.Interactive });
        game.Walk(new Cell(1, 1));
        Assert.Equal((new Cell(0, 0), new Cell(2, 1)), (game.PlayerPiece.Cell, crab.Cell));
        game.Walk(new Cell(1, 1));
        Assert.Equal((new Cell(1, 1), new Cell(0, 1)), (game.PlayerPiece.Cell, crab.Cell));
        game.Game.ExpectNoFailures();
    }

    /// <summary>All spikes toggle when the king starts to move. After it was sent back, they are as before.</summary>
    [Fact]
    public void Spikes_send_player_back_and_keep_their_state()
    {
        using var game = Play(".v^|K..");
        var (hidden, standing) = (game.PieceAt(1, 1).GameObject.Get<Spikes>(), game.PieceAt(2, 1).GameObject.Get<Spikes>());
        game.Walk(new Cell(1, 1));
        Assert.Equal((new Cell(0, 0), false, true), (game.PlayerPiece.Cell, hidden.AreOut, standing.AreOut));
        Assert.Empty(game.Board.Controller!.Switcher.PlayerMoves);
        Assert.False(game.PlayerPiece.HasMoved);
        game.Walk(new Cell(1, 0));
        game.Walk(new Cell(1, 1));
        Assert.Equal((new Cell(1, 1), false, true), (game.PlayerPiece.Cell, hidden.AreOut, standing.AreOut));
        game.Game.ExpectNoFailures();
    }

    /// <summary>The spikes on 2,0 also cover 1,0. They extend when the king starts to move.</summary>
    [Fact]
    public void Spikes_on_several_cells_threaten_all_of_them()
    {
        using var game = Play("Kov");
        var spikes = new SpikesInteractors { Spikes = game.PieceAt(2, 0).GameObject.Get<Spikes>() };
        game.Game.RunOnMainThread(() => game.PieceAt(1, 0).GameObject.Add(spikes));
        Assert.True(spikes.Threatens(new PieceArrival("k", game.PlayerPiece.Cell, new Cell(1, 0)), game.Board));
        game.Walk(new Cell(1, 0));
        Assert.Equal(new Cell(0, 0), game.PlayerPiece.Cell);
    }

    /// <summary>
    /// The spikes toggle when the king starts to move, and toggle back when it is captured: it stands on retracted spikes again.
    /// </summary>
    [Fact]
    public void Spikes_toggle_back_when_player_is_captured_elsewhere()
    {
        using var game = Play("^..v|K...|...q");
        var (under, other) = (game.PieceAt(0, 2).GameObject.Get<Spikes>(), game.PieceAt(3, 2).GameObject.Get<Spikes>());
        game.Walk(new Cell(0, 2));
        Assert.Equal((new Cell(0, 2), false, true), (game.PlayerPiece.Cell, under.AreOut, other.AreOut));
        game.AddBehaviors(game.PieceAt(3, 0), new BehaviorAggressive());
        game.Walk(new Cell(1, 2));
        Assert.Equal((new Cell(0, 2), false, true), (game.PlayerPiece.Cell, under.AreOut, other.AreOut));
        game.Game.ExpectNoFailures();
    }

    [Fact]
    public void Enemies_that_sense_player_act_in_order_of_their_type()
    {
        using var game = Play("pppp|....|K...");
        var acted = new List<int>();
        foreach (var (x, order) in new[] { (0, 1), (1, 5), (2, 9), (3, 3) })
        {
            var pawn = game.PieceAt(x, 2);
            pawn.Type = new BoardPieceType("Animal", order);
            game.AddBehaviors(pawn, new Act(() => acted.Add(x)));
        }
        game.PieceAt(2, 2).Sensor = Sense(game.PieceAt(2, 2), new Cell(3, 0));
        game.PieceAt(3, 2).Sensor = Sense(game.PieceAt(3, 2), new Cell(1, 0));
        game.Walk(new Cell(1, 0));
        Assert.Equal([1, 3, 0], acted);

        BoardPieceSensor Sense(BoardPiece piece, Cell cell)
        {
            var sensor = new BoardPieceSensor { RelativePositions = [cell - piece.Cell] };
            game.Game.RunOnMainThread(() => piece.GameObject.Add(sensor));
            return sensor;
        }
    }

    [Theory]
    [InlineData("fails")]
    [InlineData("vanishes")]
    [InlineData("leaves an item in the air")]
    public void Turn_ends_even_if_enemy_fails_or_is_destroyed(string how)
    {
        var fakeRewardService = new FakeRewardService();
        using var game = new BoardGame(BoardGame.Read("pp|..|K.".Replace('|', '/'), "World"),
            game => game.Services.Bind<IRewardService>().From(fakeRewardService));
        var later = false;
        var pawn = game.PieceAt(0, 2);
        game.AddBehaviors(pawn, new Act(() =>
        {
            if (how == "fails") throw new InvalidOperationException("the pawn is confused");
            if (how == "vanishes") pawn.GameObject.Destroy();
            else fakeRewardService.IsPickingItem = true;
        }));
        game.AddBehaviors(game.PieceAt(1, 2), new Act(() => later = true));
        game.Walk(new Cell(1, 0));
        Assert.True(later);
        Assert.Equal(how == "fails", game.Game.Failures.Any(line => line.Contains("confused")));
        game.Walk(new Cell(0, 0));
    }

    [Fact]
    public void Player_can_walk_onto_board_without_rules()
    {
        var cave = BoardGame.Read("..", name: "Cave", corner: new Cell(2, 0));
        using var game = new BoardGame(BoardGame.Read("K.", "World").With(cave));
        game.Walk(new Cell(1, 0));
        game.Walk(new Cell(2, 0));
        game.Walk(new Cell(3, 0));
        Assert.Equal(new Cell(3, 0), game.PlayerPiece.Cell);
        game.Game.ExpectNoFailures();
    }

    private static BoardGame Play(string drawing) => new(BoardGame.Read(drawing.Replace('|', '/'), "World"));

    private sealed class Exit : BoardPieceInteractor
    {
        public override bool IsExit => true;
    }

    private sealed class Follow(Cell to) : BoardPieceBehavior
    {
        public override Task<BoardMove?> Behave(BoardPiece piece, Board board) => Walk(piece, board, to);
    }

    private sealed class Act(Action what) : BoardPieceBehavior
    {
        public override async Task<BoardMove?> Behave(BoardPiece piece, Board board)
        {
            what();
            await Frame();
            return null;
        }
    }
}
