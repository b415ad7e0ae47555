using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>The second chapter, played by taps: reactions of its creatures to mistakes, and optional discoveries.</summary>
public sealed class MeadowTests : IDisposable
{
    private readonly ChapterDriver child = ChapterTestData.Meadow.Open();

    private TestGame Game => child.Game;

    public void Dispose()
    {
        Game.ExpectNoFailures();
        child.Dispose();
    }

    /// <summary>
    /// No clover grows in the middle of the garden, so the knight never lands there, and all cells of his path can be reached from it.
    /// </summary>
    [Fact]
    public void Breakfast_knight_joins_king_who_steps_onto_his_cell()
    {
        child.PlacePieceAt("4,21");
        child.Walk("5,21 6,21");
        Assert.Equal(0, child.Count("knight"));
        var guest = child.Scene.Find<BreakfastGuest>()!.GameObject.Get<BoardPiece>();
        child.Step(guest.Cell);
        Assert.Equal((1, false), (child.Count("knight"), guest.IsAwake));
        child.SwitchPiece("n");
    }

    [Fact]
    public void Breakfast_knight_joins_king_who_waits_on_his_next_cell()
    {
        // Go to the next cell of his path.
        child.PlacePieceAt("6,21");
        var next = child.Scene.Find<BreakfastGuest>()!.Path[0];
        child.Step(next);
        Assert.Equal((1, next), (child.Count("knight"), child.PlayerPiece.Cell));
    }

    /// <summary>
    /// The capture marker lies at the feet of the piece. Where tall grass or the player's piece hides it, the piece also wears a marker.
    /// </summary>
    [Theory]
    [InlineData("27,15", "27,14", true)]
    [InlineData("26,14", "27,14", false)]
    [InlineData("9,9", "9,10", true)]
    public void Piece_wears_capture_marker_if_marker_on_cell_is_hidden(string rook, string prey, bool isWorn)
    {
        child.PlacePieceAt(rook);
        Game.RunOnMainThread(() => child.Scene.Find<Board>()!.Controller!.Switcher.SwitchPiece("r"));
        Game.Wait(0.5);
        var markers = FindMarkers(prey);
        Assert.Contains("markers/take", markers);
        Assert.Equal(isWorn, markers.Contains("markers/take-worn"));
    }

    /// <summary>The rook can reach a night knight on the next board. That board is covered until the rook is there.</summary>
    [Fact]
    public void Invisible_piece_gets_no_capture_marker()
    {
        child.PlacePieceAt("23,4");
        child.SwitchPiece("r");
        Game.Wait(0.5);
        Assert.Contains("markers/go", FindMarkers("27,4"));
        Assert.DoesNotContain("markers/take", FindMarkers("27,4"));
        child.Walk("24,4");
        Assert.Contains("markers/take", FindMarkers("27,4"));
    }

    /// <summary>The knight's face in the piece bar changes even before the player's first move.</summary>
    [Fact]
    public void Piece_in_bar_looks_happy_while_it_could_help()
    {
        Own("knight");
        var knight = child.Scene.Find<ChessPieceMenuView>()!.GetChessPieceView("n")!;
        Game.Until(() => knight.Mood == Mood.Happy, 4);
        child.PlacePieceAt("20,14");
        Game.Wait(1);
        Assert.Equal(Mood.Calm, knight.Mood);
    }

    /// <summary>The king has no moves on a lily, until the player switches back to the knight.</summary>
    [Fact]
    public void Only_knight_can_move_on_from_water_lily()
    {
        Own("knight");
        child.PlacePieceAt("12,21");
        child.TapBarrier("13,21");
        child.WalkAs("n", "13,23 15,22");
        child.SwitchPiece("k");
        Assert.Equal((Mood.Afraid, 0), (child.PlayerPiece.Mood, child.PlayerPiece.ComputeMoves(child.Scene.Find<Board>()!).Count));
        Game.Wait(1);
        Game.SavePicture("meadow-stranded");
        child.WalkAs("n", "17,21 19,22");
        Assert.Equal(Mood.Calm, child.PlayerPiece.Mood);
    }

    [Fact]
    public void Hedgehog_cheers_when_coin_is_collected()
    {
        child.PlacePieceAt("25,16");
        child.SwitchPiece("r");
        Assert.DoesNotContain("effects/seller-happy", Game.PlayedSoundNames);
        child.Walk("22,16");
        Assert.Contains("effects/seller-happy", Game.PlayedSoundNames);
    }

    [Fact]
    public void Shop_opens_when_its_roof_is_tapped()
    {
        var roof = ChapterDriver.ParseCell("26,11", 24).Centre;
        child.PlacePieceAt("26,14");
        for (var visit = 1; visit <= 2; visit++)
        {
            Game.TapWorld(roof);
            Game.Until(() => child.IsSheetOpen);
            Game.Wait(1);
            Assert.Null(Game.Game.Input.Find("map"));
            Game.Press(Key.Escape);
            Game.Until(() => !child.IsSheetOpen);
            Game.Wait(1);
            Assert.Equal(ChapterDriver.ParseCell("25,13", 24), child.PlayerPiece.Cell);
        }
    }

    [Fact]
    public void Crown_counter_turns_transparent_in_front_of_face()
    {
        var crowns = child.Scene.Find<HudCounters>()!.Crowns;
        child.PlacePieceAt("23,11");
        Game.Wait(1);
        Assert.InRange(crowns.Opacity, 0, 0.5f);
        child.PlacePieceAt("24,14");
        Game.Wait(1);
        Assert.Equal(1, crowns.Opacity);
    }

    [Fact]
    public void Thistles_toss_back_piece_that_stops_on_them()
    {
        child.PlacePieceAt("25,16");
        child.TryBlockedMove("24,16");
        Assert.Contains("boing", Game.PlayedSoundNames);
        Assert.False(child.PlayerPiece.IsTrapped);
    }

    [Fact]
    public void Sleeping_pawn_blocks_rook_and_bar_suggests_king()
    {
        child.PlacePieceAt("16,14");
        child.SwitchPiece("r");
        child.TapBarrier("15,14");
        Assert.Contains("hum-pawn", Game.PlayedSoundNames);
        // Only a king can wake the pawn, so the king in the piece bar looks happy.
        Game.Until(() => child.Scene.Find<ChessPieceMenuView>()!.GetChessPieceView("k")!.Mood == Mood.Happy, 2);
    }

    [Fact]
    public void Sleeping_snail_keeps_size_despite_quick_taps_on_pawn()
    {
        child.PlacePieceAt("16,14");
        var body = child.Scene.Find<Snail>()!.GameObject.Child("BodyRoot")!;
        var size = body.Scale;
        for (var taps = 0; taps < 6; taps++)
        {
            child.Tap("15,14");
            Game.Wait(0.3);
        }
        Game.Wait(1);
        Assert.Equal(size, body.Scale);
    }

    /// <summary>He marches for as long as the player thinks, so his steps must not be as loud as those of the player's piece.</summary>
    [Fact]
    public void Marching_pawn_is_silent_from_afar()
    {
        child.PlacePieceAt("20,14");
        Game.Wait(1);
        var heard = Game.PlayedSounds.Count;
        Game.Wait(4);
        Assert.DoesNotContain(Game.PlayedSounds.Skip(heard), playing => playing.Volume > 0 && playing.Sound.Name.StartsWith("grass"));
    }

    [Fact]
    public void Moles_stop_only_moves_to_cell_of_same_colour()
    {
        Own("knight");
        child.PlacePieceAt("22,21");
        child.TryBlockedMove("23,20");
        Assert.Contains("mole-boo", Game.PlayedSoundNames);
        child.Walk("23,21");
        child.TryBlockedMove("24,22");
        child.WalkAs("n", "25,20 27,19 29,18");
    }

    /// <summary>A child knocks while the villain sneezes, and goes through as soon as the gate is open.</summary>
    [Fact]
    public void Celebration_starts_before_last_gate_can_be_entered()
    {
        child.PlacePieceAt("31,3");
        var gate = child.Scene.Find<SneezingGate>()!.GameObject.Get<BoardPiece>().Cell;
        while (!child.IsSheetOpen && !child.HasLeftChapter)
        {
            Game.Tap(gate);
            Game.Wait(0.25);
        }
        Assert.True(child.IsSheetOpen);
    }

    [Fact]
    public void Only_pawn_can_hide_in_tall_grass()
    {
        Own("knight", "pawn");
        child.PlacePieceAt("10,13");
        child.TryBlockedMove("10,12");
        child.SwitchPiece("r");
        child.TryBlockedMove("10,12");
        child.WalkAs("p", "10,12 10,11 9,10");
        // The watchers are rooks, and both stand diagonally from the king, so they don't see it coming.
        child.WalkAs("k", "8,11 7,12");
        child.Walk("8,12 9,12");
    }

    /// <summary>The knights guard each other, but neither sees the cell right in front of it.</summary>
    [Fact]
    public void Piece_can_pass_night_knights_on_cells_out_of_reach()
    {
        child.PlacePieceAt("25,4");
        child.TryBlockedMove("25,3");
        // After being caught, the player can soon try again and sees the threat markers.
        Assert.InRange(child.LastWait, 0, 3);
        Assert.Contains(child.Scene.All<NightKnight>(), guard => guard.GameObject.Get<BoardPiece>().DisplayHint);
        child.Walk("26,4");
        child.TryBlockedMove("27,4");
        child.Walk("27,5 28,4 29,4 30,4 31,3");
        Game.Until(() => child.Scene.Find<ChapterExitGate>()!.IsReached, 12);
    }

    /// <summary>The queen is lost if she steps right beside the night king. The next try begins with the pawn at its start again.</summary>
    [Fact]
    public void Battle_restarts_with_pawn_after_promoted_queen_is_lost()
    {
        Own("pawn");
        child.PlacePieceAt("9,7");
        child.EnterBattle("9,6");
        child.PlayBattleMoves("9,6-9,4 9,4-9,3");
        var king = child.Battle!.GetSide(player: false).Single();
        child.PlayBattleMoves($"9,3-{king.Cell.X - 1},3");
        Game.Until(() => child.Battle is null && child.World.PlayerTurn, 15);
        Assert.Equal(ChapterDriver.ParseCell("9,7", 24), child.PlayerPiece.Cell);
        child.EnterBattle("9,6");
        Assert.Equal("p", child.Battle!.GetSide(player: true).Single().PieceName);
        child.GiveUpBattle();
    }

    private string[] FindMarkers(string place) => [.. child.World.GameObject.FindBelow<BoardHighlight>()![child.PlayerPiece]
        .Where(marker => Cell.At(marker.Position) == ChapterDriver.ParseCell(place, 24)).Select(marker => marker.Tile.Name)];

    private void Own(params string[] pieces) => Game.RunOnMainThread(() =>
    {
        foreach (var piece in pieces) child.Inventory.AddItem(Game.Game.Content.Get<Item>(piece), 1);
    });
}
