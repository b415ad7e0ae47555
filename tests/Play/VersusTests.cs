using System.Numerics;
using Pawnhollow.ChessEngine;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>Two players play whole matches by taps, with every kind of move and every kind of ending, in every arena.</summary>
public sealed class VersusTests
{
    private static readonly string[] Arenas = ["beach", "meadow", "castle", "snow"];

    private static readonly (Winner? Winner, string Moves)[] Matches =
    [
        (Winner.Black, "f2f3 e7e5 g2g4 d8h4"),
        // The shortest stalemate.
        (Winner.Draw, "e2e3 a7a5 d1h5 a8a6 h5a5 h7h5 h2h4 a6h6 a5c7 f7f6 c7d7 e8f7 d7b7 d8d3 b7b8 d3h7 b8c8 f7g6 c8e6"),
        (Winner.Draw, "g1f3 g8f6 f3g1 f6g8 g1f3 g8f6 f3g1 f6g8"),
        // En passant, then castling on each side.
        (null, "e2e4 a7a6 e4e5 d7d5 e5d6 c8e6 g1f3 b8c6 f1e2 d8d6 e1g1 e8c8"),
    ];

    public static IEnumerable<TheoryDataRow<string, int>> All =>
        Arenas.SelectMany(arena => Enumerable.Range(0, Matches.Length).Select(match => new TheoryDataRow<string, int>(arena, match)));

    /// <summary>Only a match that is still running counts as cancelled.</summary>
    [Theory]
    [InlineData(true, "Finish Arena Match")]
    [InlineData(false, "Cancel Arena Match")]
    public void Leaving_match_is_reported_as_cancelled_unless_it_ended(bool hasEnded, string last)
    {
        using var player = new MatchPlayer();
        player.Begin();
        if (hasEnded) player.Game.RunOnMainThread(() => player.Match.ForceMatchEnd(Winner.White));
        else player.Game.Tap("menu");
        player.Game.Until(() => player.Game.Game.Input.Find("home") is not null);
        player.Game.Wait(0.6);
        player.Game.Tap("home");
        if (!hasEnded)
        {
            // The first tap only asks for confirmation.
            player.Game.Wait(0.6);
            player.Game.Tap("home");
        }
        player.Game.WaitForExternal(() => player.Game.Game.Scenes.Active!.Name == "Title");
        Assert.StartsWith(last, player.Game.Events.Last(line => line.Contains("Arena Match", StringComparison.Ordinal)));
        player.Game.ExpectNoFailures();
    }

    [Theory]
    [MemberData(nameof(All))]
    public void Match_can_be_played_to_its_end_by_taps(string arena, int number)
    {
        var (winner, moves) = Matches[number];
        using var player = new MatchPlayer();
        player.Begin(arena: $"arena-{arena}");
        player.Move(moves.Split(' '));
        if (winner is null) player.UntilTurn();
        else player.Game.Until(() => player.Match.Result == winner);
        Assert.Equal(moves, string.Join(' ', player.Match.Board!.AllGameMoves));
        player.ExpectBoardShowsPosition();
        player.Game.SavePicture($"match-{arena}-{number}");
        if (winner is null) return;
        player.Game.Until(() => player.Game.Game.Input.Find("retry") is not null);
        player.Game.Wait(0.5);
        player.Game.Tap("retry");
        player.UntilTurn();
        Assert.Empty(player.Match.Board!.AllGameMoves);
    }

    /// <summary>The king's crown overlaps the cell ahead. A move can't be undone, so that cell must be tapped itself.</summary>
    [Fact]
    public void Taps_on_crown_select_king_not_cell_ahead()
    {
        using var player = new MatchPlayer();
        player.Begin();
        player.Move("e2e4", "e7e5");
        player.UntilTurn();
        player.Game.Wait(2);
        var king = player.View.PieceOn(BoardHelper.SquareIndexFromName("e1"))!;
        for (var touches = 0; touches < 2; touches++)
        {
            player.Game.TapWorld(king.Body.Cell.Centre + new Vector2(0, 0.6f));
            player.Game.Wait(0.5);
            Assert.Equal((true, 2), (king.IsChosen, player.Match.Board!.AllGameMoves.Count));
        }
        player.Game.Tap(player.View.CellOf(BoardHelper.SquareIndexFromName("e2")));
        player.Game.Until(() => player.Match.Board!.AllGameMoves.Count == 3);
    }

    /// <summary>
    /// Heads overlap the square behind: that of an own pawn, or one to which the selected queen could also move instead of capturing.
    /// </summary>
    [Fact]
    public void Touch_on_head_means_its_piece_and_not_square_behind()
    {
        using var player = new MatchPlayer();
        player.Begin();
        foreach (var name in (string[])["a1", "b1", "d1", "e1"])
        {
            TouchHead(name);
            Assert.Equal(name, BoardHelper.SquareNameFromIndex(player.View.Pieces.Single(piece => piece.IsChosen).Square));
        }
        player.BeginFrom("4k3/8/8/8/8/3Qp3/8/4K3 w - - 0 1");
        player.Game.Tap(player.View.CellOf(BoardHelper.SquareIndexFromName("d3")));
        TouchHead("e3");
        player.Game.Until(() => player.Match.Board!.AllGameMoves.Count == 1, 2);
        Assert.Equal("d3e3", player.Match.Board!.AllGameMoves[0].ToString());

        void TouchHead(string name)
        {
            player.Game.TapWorld(player.View.CellOf(BoardHelper.SquareIndexFromName(name)).Centre + new Vector2(0, 0.6f));
            player.Game.Wait(0.5);
        }
    }

    /// <summary>The board is opaque, so the ground below it need not be drawn.</summary>
    [Theory]
    [InlineData("beach")]
    [InlineData("meadow")]
    [InlineData("castle")]
    [InlineData("snow")]
    public void Arena_board_is_opaque(string arena)
    {
        using var player = new MatchPlayer();
        player.Begin(arena: $"arena-{arena}");
        var scene = player.Game.Game.Scenes.Active!;
        scene.Find<ArenaBackground>()!.GameObject.Child("Ground")!.Active = false;
        var display = player.Game.Game.Display;
        var covered = scene.Find<ArenaBoard>()!.Covered;
        var (from, to) = (display.Camera!.ToScreen(new(covered.Left, covered.Bottom)), display.Camera.ToScreen(new(covered.Right, covered.Top)));
        display.Background = SKColors.Red;
        using var red = display.Snapshot();
        display.Background = SKColors.Blue;
        using var blue = display.Snapshot();
        // Beside the board the missing ground shows the background, unless another object is there.
        Assert.Contains(Enumerable.Range((int)from.Y, (int)(to.Y - from.Y)), y => red[(int)from.X - 30, y] != blue[(int)from.X - 30, y]);
        for (var y = (int)MathF.Ceiling(from.Y); y < (int)to.Y; y++)
        {
            for (var x = (int)MathF.Ceiling(from.X); x < (int)to.X; x++) Assert.Equal(red[x, y], blue[x, y]);
        }
    }

    /// <summary>
    /// A slow computer may still load the arena when the match begins. Its dim layer would hide the board and all pieces.
    /// </summary>
    [Fact]
    public void Match_starts_only_after_its_arena_has_loaded()
    {
        using var player = new MatchPlayer();
        var dimLayer = player.Game.Game.Scenes.Active!.All<DimLayer>().Single(one => one.GameObject.Name == "Veil");
        player.Game.Tap("friend");
        player.Game.Wait(0.5);
        player.Game.Tap("start");
        player.Game.Until(() => player.Match.IsPlaying);
        player.Game.Wait(0.35);
        // Change the arena only now, as if loading it had taken until the match began.
        player.Game.RunOnMainThread(() => player.Settings.Arena = player.Settings.Arenas.First(arena => arena != player.Settings.Arena));
        player.Game.WaitForExternal(() =>
        {
            if (player.View.Pieces.Count > 0) Assert.Equal(0, dimLayer.Opacity);
            return !player.Match.IsMoving;
        });
    }

    /// <summary>Afterwards, the cells still receive touches.</summary>
    [Theory]
    [InlineData(1280, 720, "beach", "rival-pawn", "crab", "urchin")]
    [InlineData(1280, 720, "meadow", "friend", "snail", "bee")]
    [InlineData(960, 720, "castle", "rival-pawn", "mouse", "guard")]
    [InlineData(720, 1280, "snow", "friend", "snowman", "penguin")]
    public void Touched_creature_beside_board_reacts(int width, int height, string arena, string against, params string[] creatures)
    {
        using var player = new MatchPlayer(width, height);
        player.Begin(against, $"arena-{arena}");
        player.Game.Wait(1);
        foreach (var creature in creatures)
        {
            var animator = player.Game.Game.Scenes.Active!.All<Puppet>().Single(puppet => puppet.Drawing == $"{arena}/{creature}").GameObject.Get<Animator>();
            Assert.Equal("Idle", animator.State);
            player.Game.Tap(creature);
            Assert.NotEqual("Idle", animator.State);
            player.Game.Until(() => animator.State == "Idle", 4);
        }
        player.Move("e2e4");
    }

    /// <summary>Taps on the hand alone make a legal move: first it shows the piece, then its target.</summary>
    [Theory]
    [InlineData]
    [InlineData("e2e4", "f7f6", "d1h5")]
    public void Hand_shows_first_move_and_leads_out_of_check(params string[] moves)
    {
        using var player = new MatchPlayer();
        player.Begin();
        player.Move(moves);
        player.UntilTurn();
        var hint = player.Game.Game.Scenes.Active!.Find<IdleHint>()!;
        for (var touches = 0; touches < 2; touches++)
        {
            player.Game.Until(() => hint.IsPointing, 12);
            player.Game.Wait(1.1);
            player.Game.SavePicture($"match-hand-{moves.Length}-{touches}");
            player.Game.TapWorld(player.Game.Game.Scenes.Active!.Find<TutoHand>()!.GameObject.WorldPosition);
        }
        player.Game.Until(() => player.Match.Board!.AllGameMoves.Count > moves.Length, 2);
    }

    /// <summary>The end screen of the old match must not appear over the new one.</summary>
    [Fact]
    public void Retry_before_end_screen_keeps_it_from_appearing()
    {
        using var player = new MatchPlayer();
        player.Begin();
        player.Move("f2f3", "e7e5", "g2g4", "d8h4");
        player.Game.Until(() => player.Match.Result is not null);
        player.Game.Tap("menu");
        player.Game.Wait(0.6);
        player.Game.Tap("retry");
        player.Game.Wait(5);
        player.ExpectBoardShowsPosition();
        Assert.Equal(32, player.View.Pieces.Count);
        player.Move("e2e4");
    }

    [Theory]
    [InlineData("beach")]
    [InlineData("meadow")]
    [InlineData("castle")]
    [InlineData("snow")]
    public void Promotion_gives_piece_chosen_by_player(string arena)
    {
        using var player = new MatchPlayer();
        player.Begin(arena: $"arena-{arena}");
        player.BeginFrom("8/PPPP4/8/6k1/8/7K/pppp4/8 w - - 0 1");
        player.Move("a7a8=n", "a2a1=b", "b7b8=r", "b2b1=q");
        player.UntilTurn();
        Assert.Equal("a7a8=n a2a1=b b7b8=r b2b1=q", string.Join(' ', player.Match.Board!.AllGameMoves));
        player.ExpectBoardShowsPosition();
        player.Game.SavePicture($"match-{arena}-promoted");
    }

    /// <summary>A second hand would show the next square on the board, where a touch cancels the promotion.</summary>
    [Fact]
    public void Only_one_hand_appears_during_promotion_at_queen()
    {
        using var player = new MatchPlayer();
        player.Begin();
        player.BeginFrom("8/P5k1/8/8/8/8/8/K7 w - - 0 1");
        player.Game.Tap(player.View.CellOf(BoardHelper.SquareIndexFromName("a7")));
        player.Game.Tap(player.View.CellOf(BoardHelper.SquareIndexFromName("a8")));
        player.Game.Wait(9.6);
        player.Game.SavePicture("match-hand-promotion");
        var scene = player.Game.Game.Scenes.Active!;
        var hand = scene.All<TutoHand>().Single(hand => hand.GameObject.Get<Sprite>().Opacity == 1).GameObject;
        var queen = scene.All<Button>().Single(button => button.GameObject.Name == "queen");
        Assert.InRange(Vector2.Distance(hand.WorldPosition, queen.WorldCentre), 0, 0.3f);
    }

    /// <summary>Both sides can be kings, so the rival's name and the icon of the player's hand change sides too.</summary>
    [Fact]
    public void Swap_button_moves_rival_name_and_hand_to_other_side()
    {
        using var player = new MatchPlayer();
        player.Game.Tap("rival-king");
        player.Game.Wait(0.6);
        Assert.Equal((true, "child-left"), Look());
        player.Game.Tap("swap");
        player.Game.Wait(0.6);
        Assert.Equal((false, "child-right"), Look());
        player.Game.Tap("friend");
        player.Game.Wait(0.6);
        Assert.DoesNotContain(player.Game.Game.Scenes.Active!.All<Label>(), label => label.Text == "Night king");

        (bool IsOnRight, string Button) Look()
        {
            var scene = player.Game.Game.Scenes.Active!;
            var name = Assert.Single(scene.All<Label>(), label => label.Text == "Night king");
            var button = scene.All<Button>().Single(button => button.GameObject.Name == "swap");
            return (name.ScreenPosition.X > 640, button.Icon!.Split('#')[1]);
        }
    }

    /// <summary>Each tap of an impatient child counts as the same first one, until it has seen the hand that asks for a second.</summary>
    [Fact]
    public void Impatient_taps_do_not_end_match()
    {
        using var player = new MatchPlayer();
        player.Begin();
        player.Game.Tap("menu");
        player.Game.Wait(0.6);
        foreach (var pause in (double[])[0.05, 0.2, 0.4, 0.4, 0.2])
        {
            player.Game.Tap("home");
            player.Game.Wait(pause);
        }
        player.Game.Wait(1);
        Assert.True(player.Match.IsPlaying);
        player.Game.Tap("home");
        player.Game.WaitForExternal(() => player.Game.Game.Scenes.Active!.Name == "Title");
    }

    /// <summary>With two hands a player can start while the two kings still change places.</summary>
    [Fact]
    public void Match_started_during_side_swap_uses_new_sides()
    {
        using var player = new MatchPlayer();
        player.Game.Tap("rival-pawn");
        player.Game.Wait(0.5);
        player.Game.Tap("swap");
        player.Game.Tap("start");
        player.Game.Until(() => player.Match.CurrentPlayer is not null);
        Assert.IsType<AIPlayerController>(player.Match.CurrentPlayer);
        Assert.Equal((false, true), (player.Settings.White.IsHuman, player.View.IsRotated));
    }

    /// <summary>
    /// Pieces fold flat and reappear elsewhere, also when the players change seats. Each visible piece is on its own cell.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Pieces_do_not_slide_when_board_rotates(bool changesSeats)
    {
        using var player = new MatchPlayer();
        player.Begin();
        player.Move("e2e4");
        player.Game.Until(() => player.View.Pieces.Any(piece => piece.GameObject.Scale == default));
        if (changesSeats)
        {
            player.Game.Tap("menu");
            player.Game.Wait(0.6);
            player.Game.Tap("seats");
            player.Game.Tap("go on");
        }
        while (player.Match.IsMoving)
        {
            var seen = player.View.Pieces.Where(piece => piece.GameObject.Scale != default).Select(piece => piece.GameObject.WorldPosition).ToArray();
            Assert.All(seen, place => Assert.Equal(Cell.At(place).Centre, place));
            Assert.Equal(seen.Length, seen.Distinct().Count());
            player.Game.Step();
        }
        Assert.Equal((!changesSeats, changesSeats), (player.View.IsRotated, player.View.IsUpsideDown));
        player.ExpectBoardShowsPosition();
    }

    /// <summary>The captured piece leaves towards a free cell, or folds flat below its attacker.</summary>
    [Theory]
    [InlineData("4k3/8/8/2PpP3/4P3/8/8/4K3 w - - 0 1", "d5")]
    [InlineData("4k3/8/8/2Pp4/4P3/8/8/4K3 w - - 0 1", "e5")]
    [InlineData("4k3/8/8/3pP3/4P3/8/8/4K3 w - - 0 1", "c5")]
    public void Captured_piece_jumps_to_free_cell_or_stays_on_its_own(string position, string goes)
    {
        using var player = new MatchPlayer();
        player.Begin("rival-pawn");
        player.BeginFrom(position);
        player.Move("e4d5");
        CapturedPieceAnimation? taken = null;
        player.Game.Until(() => (taken = player.Game.Game.Scenes.Active!.Find<CapturedPieceAnimation>()) is not null);
        Assert.Equal(goes, BoardHelper.SquareNameFromIndex(taken!.Cell.Y * 8 + taken.Cell.X));
    }

    /// <summary>A player who gets no response taps again.</summary>
    [Fact]
    public void Tapped_cell_sounds_in_next_frame_and_rival_answers()
    {
        using var player = new MatchPlayer();
        player.Begin("rival-pawn");
        player.Game.Tap(player.View.CellOf(BoardHelper.SquareIndexFromName("e2")));
        player.Game.Wait(0.5);
        var before = player.Game.PlayedSoundNames.Count();
        player.Game.Tap(player.View.CellOf(BoardHelper.SquareIndexFromName("e4")));
        player.Game.Step(1);
        Assert.Equal(["effects/move"], player.Game.PlayedSoundNames.Skip(before));
        player.Game.Until(() => player.Match.Board!.AllGameMoves.Count == 2);
        Assert.Contains("effects/answer", player.Game.PlayedSoundNames.Skip(before));
    }

    [Fact]
    public void Move_markers_follow_piece_when_players_change_seats()
    {
        using var player = new MatchPlayer();
        player.Begin();
        player.Move("e2e4");
        player.UntilTurn();
        player.Game.Tap(player.View.CellOf(BoardHelper.SquareIndexFromName("e7")));
        player.Game.Tap("menu");
        player.Game.Wait(0.6);
        player.Game.Tap("seats");
        player.Game.Tap("go on");
        player.Game.Wait(0.6);
        var markers = player.Match.CurrentPlayer!.GameObject.AllBelow<BoardSpriteRenderer>();
        var marked = markers.Select(marker => Cell.At(marker.GameObject.WorldPosition));
        Assert.Equal(["e5", "e6", "e7"], marked.Select(cell => BoardHelper.SquareNameFromIndex(cell.Y * 8 + cell.X)).Order());
        player.Game.SavePicture("match-seats");
    }

    /// <summary>Includes window shapes between those in the designs, such as a tablet held upright.</summary>
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1152, 720)]
    [InlineData(960, 720)]
    [InlineData(800, 800)]
    [InlineData(768, 1024)]
    [InlineData(720, 1280)]
    [InlineData(600, 1300)]
    public void Match_controls_and_cells_are_in_reach_in_every_window(int width, int height)
    {
        using var player = new MatchPlayer(width, height);
        string[] buttons =
        [
            "home", "arena-beach", "arena-snow", "friend", "rival-pawn", "rival-king", "swap", "coat left", "coat right", "start",
        ];
        var finger = 0.045f * Math.Min(width, height);
        var room = new SKRect(finger, finger, width - finger, height - finger);
        Assert.All(buttons, name => Assert.True(player.Game.Game.Input.Find(name) is { } place && room.Contains(place.X, place.Y), name));
        player.Begin("rival-king", "arena-snow");
        Assert.Equal("rival-king", player.Settings.Challenger!.Name);
        var camera = player.Game.Game.Display.Camera!;
        var farEdge = camera.ToScreen(2 * ArenaBoard.Middle).Y;
        Assert.True(farEdge > height * ArenaBackground.SkyShare + 8, $"There is no land behind the board, which begins at {farEdge}.");
        for (var square = 0; square < 64; square += 7)
        {
            var place = camera.ToScreen(player.View.CellOf(square).Centre);
            Assert.True(room.Contains(place.X, place.Y), $"square {square}");
        }
        player.Move("e2e4");
    }
}
