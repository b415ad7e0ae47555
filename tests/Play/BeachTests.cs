using System.Numerics;
using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>The first chapter, played by taps.</summary>
[SlowTest]
public sealed class BeachTests : IDisposable
{
    private readonly BeachPlayer child = new();

    private TestGame Game => child.Game;

    public void Dispose() => child.Dispose();

    [Fact]
    public void Beach_mistakes_never_block_player()
    {
        // Walk into the crab twice: it pinches first, then it hops over the piece.
        child.PlacePieceAt("24,16");
        child.Walk("23,16 24,16");
        var crab = child.Scene.Find<PinchingCrab>()!.GameObject.Get<BoardPiece>();
        Assert.Equal([BeachPlayer.At("25,14")], MarkedCells(crab));
        child.TryBlockedMove("25,15");
        Assert.Empty(MarkedCells(crab));
        Game.SavePicture("beach-bad-crab");
        child.Walk("25,15");
        // Hidden urchins jump up, so only the others have a move marker.
        child.PlacePieceAt("25,9");
        for (var tries = 0; tries < 2; tries++)
        {
            Assert.Contains(BeachPlayer.At("24,9"), MarkedCells(child.PlayerPiece));
            Assert.DoesNotContain(BeachPlayer.At("24,8"), MarkedCells(child.PlayerPiece));
            child.TryBlockedMove("24,8");
        }
        child.Walk("24,9");
        // Too few coins, in front of the door and behind it.
        child.PlacePieceAt("16,9");
        child.Walk("15,9");
        Assert.Equal(1, child.Count("coin"));
        child.TapBarrier("14,9");
        child.Walk("15,8 15,7 16,8 16,9 15,9 14,9 13,9 12,9");
        child.TapBarrier("11,9");
        child.Walk("12,8 12,9 11,9 10,9 9,9 8,9");
        // The king bounces off jellyfish. The rook flies over them, but can't stop on one either.
        child.TryBlockedMove("7,9");
        child.SwitchPiece("r");
        child.TryBlockedMove("6,9");
        child.Walk("5,9");
        child.SwitchPiece("k");
        child.TryBlockedMove("5,8");
        child.SwitchPiece("r");
        child.Walk("5,6 2,6 2,4");
        child.SwitchPiece("k");
        // A cell in the light of the lighthouse.
        child.Walk("3,3");
        Assert.Contains(BeachPlayer.At("3,2"), MarkedCells(child.PlayerPiece));
        child.TryBlockedMove("3,2");
        Assert.DoesNotContain(BeachPlayer.At("3,2"), MarkedCells(child.PlayerPiece));
        Assert.Contains(BeachPlayer.At("4,3"), MarkedCells(child.PlayerPiece));
        Game.SavePicture("beach-bad-light");
        child.Walk("4,3 5,3 6,2 7,2 8,2 9,2 10,2 11,2");
        // Lose the rook, leave the battle, then win it.
        LoseRook();
        Assert.Single(child.Battle!.GetSide(player: true));
        Game.SavePicture("beach-bad-battle");
        child.GiveUpBattle();
        Assert.Equal(BeachPlayer.At("11,2"), child.PlayerPiece.Cell);
        child.EnterBattle("12,2");
        child.PlayBattleMoves("12,1-15,1 15,1-15,2 15,2-16,2");
        Assert.Equal(1, child.Count("crown"));
        child.Walk("17,2 18,2");
        child.EnterBattle("19,2");
        child.GiveUpBattle();
        child.EnterBattle("19,2");
        child.PlayBattleMoves("19,3-20,3 20,3-20,4 20,4-23,4");
        child.Walk("24,3 25,2");
        Game.ExpectNoFailures();
    }

    /// <summary>The crab comes towards the king, and moves only when he does. So he must not wait until it has gone.</summary>
    [Fact]
    public void King_passes_crab_by_repeated_taps_on_exit()
    {
        child.PlacePieceAt("23,16");
        for (var taps = 0; taps < 12; taps++) child.Step("26,11");
        Assert.Equal(BeachPlayer.At("26,11"), child.PlayerPiece.Cell);
        Game.ExpectNoFailures();
    }

    /// <summary>
    /// Urchins take turns only while a piece is on their board. The rook comes from another board, and its move markers take that into
    /// account.
    /// </summary>
    [Fact]
    public void Urchins_keep_state_for_piece_from_another_board()
    {
        Game.RunOnMainThread(() => child.Inventory.AddItem(Game.Game.Content.Get<Item>("rook"), 1));
        child.PlacePieceAt("18,9");
        child.SwitchPiece("r");
        child.TryBlockedMove("22,9");
        Assert.DoesNotContain(BeachPlayer.At("22,9"), MarkedCells(child.PlayerPiece));
        Assert.Contains(BeachPlayer.At("21,9"), MarkedCells(child.PlayerPiece));
        child.Walk("21,9");
    }

    /// <summary>Each step changes the light and adds dust. Old dust must fade, or there would be more and more of it.</summary>
    [Fact]
    public void Light_dust_is_removed_after_light_has_moved()
    {
        child.PlacePieceAt("2,4");
        child.Walk("3,3 4,3 5,3 4,3 5,3 4,3");
        Game.Wait(4);
        Assert.InRange(child.Scene.Roots.Count(gameObject => gameObject.Name == "Dust"), 1, 4);
    }

    /// <summary>Taps on the sea, on a rock, on the octopus, and while the king is still walking.</summary>
    [Fact]
    public void Every_tap_on_beach_gets_visual_and_sound_feedback()
    {
        foreach (var place in new[] { "10,13", "12,16", "10,15", "7,16" })
        {
            var heard = Game.PlayedSoundNames.Count();
            Game.Tap(BeachPlayer.At(place));
            Game.Wait(0.05);
            Assert.NotEmpty(child.Scene.Find<TouchFeedback>()!.GameObject.Children);
            Assert.True(Game.PlayedSoundNames.Count() > heard, $"Nothing is heard at {place}.");
        }
        Game.Wait(1);
        Assert.Empty(child.Scene.Find<TouchFeedback>()!.GameObject.Children);
        Game.ExpectNoFailures();
    }

    [Fact]
    public void Piece_behind_another_leans_out_and_bar_slots_are_adjacent()
    {
        Game.RunOnMainThread(() => child.Inventory.AddItem(Game.Game.Content.Get<Item>("rook"), 1));
        child.PlacePieceAt("11,2");
        var field = child.Scene.All<BattleRuler>(includeInactive: true).Select(battle => battle.BattleBoard)
            .First(board => board.Pieces.Any(piece => piece.PieceName == "p"));
        var pawn = field.Pieces.Single(piece => piece.PieceName == "p");
        var king = field.Pieces.Single(piece => piece.PieceName == "k" && piece.Cell == pawn.Cell + new Cell(0, -1));
        Assert.InRange(Math.Abs(HeadOf(pawn).X - HeadOf(king).X), 0.2, 0.5);

        var bar = child.Scene.Find<ChessPieceMenuView>()!;
        var way = bar.GetChessPieceView("r")!.ScreenPosition - bar.GetChessPieceView("k")!.ScreenPosition;
        Assert.Equal(86, way.X, 0.5f);

        static Vector2 HeadOf(BoardPiece piece) => piece.GameObject.AllBelow<Puppet>().First(puppet => puppet.Without.Count > 0).GetPinPosition("head");
    }

    /// <summary>Leaves the battle while the pieces still fly from the piece bar to the board.</summary>
    [Fact]
    public void Piece_bar_is_restored_after_battle_is_left_at_once()
    {
        Game.RunOnMainThread(() => child.Inventory.AddItem(Game.Game.Content.Get<Item>("rook"), 1));
        child.PlacePieceAt("11,2");
        foreach (var seconds in new[] { 0.05, 0.15, 0.3 })
        {
            Game.Until(() => child.World.PlayerTurn);
            child.Tap("12,2");
            Game.Until(() => child.Battle is { } battle && battle.GetSide(player: true).Exists(piece => piece.IsAwake));
            Game.Wait(seconds);
            Game.RunOnMainThread(() => child.Battle!.Leave());
            Game.Until(() => child.Battle is null && child.World.PlayerTurn, 15);
            Game.Wait(1);
            Assert.All(child.Scene.Find<ChessPieceMenuView>()!.ChessPieceViews.Where(seat => seat.Visible),
                seat => Assert.Equal((1f, 1f), (seat.GameObject.Scale.X, seat.Root.Scale.X)));
        }
        Game.ExpectNoFailures();
    }

    /// <summary>The next board must not be covered again by closing the map or reopening the game, but when the player walks away.</summary>
    [Fact]
    public void Next_board_is_visible_while_piece_stands_at_shell()
    {
        var shell = child.Scene.All<RingingShell>().First().BoardPiece!.Cell;
        child.PlacePieceAt($"{shell.X - 1},{BeachPlayer.Rows - 1 - shell.Y}");
        Assert.Equal((1, 0), Look());
        child.Step(shell);
        Game.Wait(1);
        Assert.Equal((0, 1), Look());
        Game.Tap("map");
        Game.Wait(1);
        Game.Tap("close map");
        Game.Wait(2);
        Assert.Equal((0, 1), Look());
        child.ReturnToTitle();
        child.StartFromTitle();
        Assert.Equal((0, 1), Look());
        child.Step(shell + new Cell(-1, 0));
        Game.Wait(1);
        Assert.Equal((1, 0), Look());
        Game.ExpectNoFailures();

        (float Overlay, float Pieces) Look()
        {
            var next = child.Scene.Find<BoardSequence>()!.Boards[1];
            return (next.GameObject.Child("Layers/Paper")!.All<Visual>().First().Opacity,
                next.Renderer!.Layers.First(layer => layer.Layer == BoardLayer.Pieces).Alpha);
        }
    }

    /// <summary>Urchins that are out have a marker on top. On the ground it would be hidden, and the player would not see the way.</summary>
    [Fact]
    public void Urchins_have_same_move_markers_after_reopening()
    {
        child.PlacePieceAt("24,8");
        child.Walk("23,8 22,8");
        var before = Markers();
        child.ReturnToTitle();
        child.StartFromTitle();
        Assert.Equal(before, Markers());
        Game.ExpectNoFailures();

        IReadOnlyList<BoardHighlightInfo> Markers() => child.World.GameObject.FindBelow<BoardHighlight>()![child.PlayerPiece];
    }

    [Fact]
    public void Rook_hums_once_when_it_joins_battle()
    {
        child.PlacePieceAt("11,2");
        child.EnterBattle("12,2");
        Assert.Equal(["effects/hum-rook"], Game.PlayedSoundNames.Where(sound => sound.Contains("hum-")));
    }

    /// <summary>A captured piece slips out from below the rook and giggles, while its king already runs from the check.</summary>
    [Fact]
    public void Captured_piece_animation_does_not_delay_next_turn()
    {
        child.PlacePieceAt("11,2");
        child.EnterBattle("12,2");
        Game.Tap(BeachPlayer.At("12,1"));
        Game.Wait(0.2);
        Game.Tap(BeachPlayer.At("15,1"));
        Game.Until(() => Game.PlayedSoundNames.Contains("effects/check"));
        var check = Game.Game.Clock.Time;
        Game.Wait(0.4);
        Game.SavePicture("beach-farewell");
        var taken = child.Scene.All<CapturedPieceAnimation>().Single();
        var rook = child.Battle!.GetSide(player: true).Single(piece => piece.PieceName == "r");
        Assert.InRange(rook.GameObject.WorldPosition.X - taken.GameObject.WorldPosition.X, 0.6, 1);
        Game.Until(() => child.Battle!.PlayerTurn);
        Assert.InRange(Game.Game.Clock.Time - check, 0, 1.6);
        Game.Wait(1);
        Assert.Empty(child.Scene.All<CapturedPieceAnimation>());
        Game.ExpectNoFailures();
    }

    /// <summary>The next cell is still covered by a HUD counter, because the camera is moving there.</summary>
    [Fact]
    public void Quick_tap_on_new_board_reaches_cell_below_HUD_counter()
    {
        child.PlacePieceAt("2,5");
        Game.Tap(BeachPlayer.At("2,4"));
        Game.Until(() => child.World.PlayerTurn && child.PlayerPiece.Cell == BeachPlayer.At("2,4"));
        Game.Tap(BeachPlayer.At("3,3"));
        Game.Until(() => child.PlayerPiece.Cell == BeachPlayer.At("3,3"), 2);
    }

    [Fact]
    public void Rook_cannot_skip_battle_in_front_of_gate()
    {
        Game.RunOnMainThread(() => child.Inventory.AddItem(Game.Game.Content.Get<Item>("rook"), 1));
        child.PlacePieceAt("18,2");
        child.SwitchPiece("r");
        Game.Tap(BeachPlayer.At("25,2"));
        Game.Until(() => child.Battle is { PlayerTurn: true });
        child.PlayBattleMoves("19,3-20,3 20,3-20,4 20,4-23,4");
        child.Walk("24,4 24,2 25,2");
        Game.ExpectNoFailures();
    }

    /// <summary>The face overlaps the cell behind it, which is also a legal move.</summary>
    [Fact]
    public void Tap_on_face_targets_its_piece_not_cell_behind()
    {
        child.PlacePieceAt("21,18");
        TouchFace("20,18");
        Game.Until(() => child.PlayerPiece.Cell == BeachPlayer.At("20,18"));
        child.PlacePieceAt("11,2");
        child.EnterBattle("12,2");
        Game.Tap(child.Battle!.GetSide(player: true).Single(piece => piece.PieceName == "r").Cell);
        Game.Step(5);
        TouchFace("15,1");
        Game.Until(() => !child.Battle!.PlayerTurn, 2);
        Game.Until(() => child.Battle!.PlayerTurn, 15);
        Assert.Contains(child.Battle!.GetSide(player: true), piece => piece.Cell == BeachPlayer.At("15,1"));

        void TouchFace(string place) => Game.TapWorld(BeachPlayer.At(place).Centre + new System.Numerics.Vector2(0, 0.6f));
    }

    [Fact]
    public void Octopus_repeats_melody_of_eight_cells_around_its_pool()
    {
        child.Walk("9,16 10,16 10,15 11,14 12,14 13,15 13,16 12,17");
        Game.Wait(0.2);
        Assert.Equal(7, Notes().Count);
        child.Walk("11,17");
        Game.Wait(1.5);
        Game.SavePicture("beach-octopus");
        Game.Wait(2);
        Assert.Equal([1, 2, 3, 4, 5, 6, 7, 8], Notes()[^8..]);

        List<int> Notes() => [.. Game.PlayedSoundNames.Where(sound => sound.Contains("octopus-")).Select(sound => sound[^1] - '0')];
    }

    [Fact]
    public void Rabbit_behind_gate_answers_each_knock()
    {
        child.PlacePieceAt("18,2");
        child.EnterBattle("19,2");
        child.PlayBattleMoves("19,3-20,3 20,3-20,4 20,4-23,4");
        child.Walk("24,3 25,2");
        Game.Until(() => child.Scene.Find<WonScreen>()!.IsOpen);
        // The end is reached only once, so it is saved before the celebration starts.
        Assert.Contains(child.Scene.Services.Get<ProfileStatusManager>().Status.Save!.Entities,
            record => record.Data.Contains("\"isReached\",\"d\":\"True\""));
        var greeted = Knocks();
        child.CloseCelebration();
        Game.Wait(1);
        for (var knock = 0; knock < 3; knock++) Game.Tap("Gate");
        Game.Wait(3);
        Assert.Equal(3, Knocks() - greeted);
        Assert.Equal(BeachPlayer.At("25,2"), child.PlayerPiece.Cell);
        Game.ExpectNoFailures();

        int Knocks() => Game.PlayedSoundNames.Count(sound => sound.Contains("knock-back"));
    }

    /// <summary>A child knocks again and again, because the gate has not opened yet.</summary>
    [Theory]
    [InlineData(0.6)]
    [InlineData(1)]
    [InlineData(1.5)]
    public void Last_gate_opens_despite_steady_knocks(double pause)
    {
        child.PlacePieceAt("18,2");
        BeachPlayer.Boards[^1](child);
        Game.Until(() => child.IsSheetOpen);
        child.CloseCelebration();
        var (gate, start) = (child.Scene.Find<KnockingGate>()!, Game.Game.Clock.Time);
        while (!gate.IsOpen)
        {
            Assert.InRange(Game.Game.Clock.Time - start, 0, 20);
            Game.Tap("Gate");
            Game.Wait(pause);
        }
        Game.ExpectNoFailures();
    }

    [Fact]
    public void Sleeper_thrown_into_sea_still_swims_after_restart()
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        using (var first = new BeachPlayer(folder))
        {
            first.PlacePieceAt("17,16");
            first.Walk("18,16 19,16");
        }
        using (var second = new BeachPlayer(folder))
        {
            second.Game.Wait(2);
            second.Game.SavePicture("beach-swimmer");
            Assert.Single(second.Scene.All<Swimmer>());
            second.Game.ExpectNoFailures();
        }
        Directory.Delete(folder, true);
    }

    /// <summary>Through the overlay of the board before, the child still sees the pieces that it has met there.</summary>
    [Fact]
    public void Pieces_of_visited_board_are_visible_after_restart()
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        using (var first = new BeachPlayer(folder))
        {
            first.PlacePieceAt("17,16");
            first.Walk("18,16");
        }
        using (var second = new BeachPlayer(folder))
        {
            second.Game.Wait(2);
            var sequence = second.Scene.Find<BoardSequence>()!;
            var pieces = sequence.Boards[sequence.CurrentIndex - 1].Renderer!.Layers.First(layer => layer.Layer == BoardLayer.Pieces);
            Assert.InRange(pieces.Alpha, 0.5f, 1);
        }
        Directory.Delete(folder, true);
    }

    [Fact]
    public void Player_resumes_on_won_battle_board_after_going_home()
    {
        using var again = new BeachPlayer(fromTitle: true);
        again.PlacePieceAt("18,2");
        again.EnterBattle("19,2");
        again.PlayBattleMoves("19,3-20,3 20,3-20,4 20,4-23,4");
        again.Walk("22,4 21,4");
        again.ReturnToTitle();
        again.StartFromTitle();
        Assert.Equal(BeachPlayer.At("21,4"), again.PlayerPiece.Cell);
        again.Walk("22,4 23,4 24,3 25,2");
        again.Game.ExpectNoFailures();
    }

    /// <summary>
    /// Cells with a move or threat marker for this piece. The lines that connect markers ("stalk") are left out, because they may cross a
    /// cell on which the piece can't stop.
    /// </summary>
    private IEnumerable<Cell> MarkedCells(BoardPiece piece) => child.World.GameObject.FindBelow<BoardHighlight>()![piece]
        .Where(marker => !marker.Tile.Name.Contains("stalk")).Select(marker => Cell.At(marker.Position));

    /// <summary>
    /// Loses the rook on purpose. Repeats the battle, because the opponent captures it only after one of its two good replies.
    /// </summary>
    private void LoseRook()
    {
        for (var i = 0; i < 10; i++)
        {
            child.EnterBattle("12,2");
            child.PlayBattleMoves("12,1-14,1 14,1-14,2");
            if (child.Battle!.GetSide(player: true).Count == 1) return;
            child.GiveUpBattle();
        }
    }
}
