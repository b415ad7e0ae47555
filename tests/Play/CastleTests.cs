using System.Numerics;
using Pawnhollow.Content;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>The last chapter, played by taps: reactions of its creatures to mistakes, and optional discoveries.</summary>
public sealed class CastleTests : IDisposable
{
    private readonly ChapterDriver child = ChapterTestData.Castle.Open();

    private TestGame Game => child.Game;

    public void Dispose()
    {
        Game.ExpectNoFailures();
        child.Dispose();
    }

    /// <summary>Three bells lower the bridge. The fourth one only completes the chord.</summary>
    [Fact]
    public void Bells_lower_drawbridge_in_parts_and_end_with_chord()
    {
        child.WalkAs("n", "2,24 4,23");
        Assert.Equal([false, true, true], Bridge());
        child.WalkAs("b", "2,21 4,23");
        Assert.Equal([false, false, true], Bridge());
        child.WalkAs("r", "6,23 4,23 4,24");
        Assert.Equal([false, false, false], Bridge());
        Game.Wait(1.5);
        Assert.Equal(["octopus-1", "octopus-3", "octopus-5", "octopus-8"], Game.PlayedSoundNames.Where(sound => sound.StartsWith("octopus")).TakeLast(4));

        bool[] Bridge() => [.. child.Scene.All<Drawbridge>().OrderBy(part => part.Bells).Select(part => part.IsClosed)];
    }

    /// <summary>The guard shuts his visor when he sends a piece back, so the same move succeeds the second time.</summary>
    [Fact]
    public void Guard_is_blind_for_one_turn_after_sending_piece_back()
    {
        child.PlacePieceAt("7,11");
        child.TryBlockedMove("7,10");
        Assert.Contains("visor", Game.PlayedSoundNames);
        child.Walk("7,10");
        Game.SavePicture("castle-guards");
    }

    /// <summary>The guards face each other. Capturing one leads into the light of the other, so there is no move marker.</summary>
    [Fact]
    public void Guard_in_light_of_another_guard_cannot_be_captured()
    {
        foreach (var guard in child.Scene.All<Guard>()) guard.GameObject.Get<BoardPiece>().IsKnownToPlayer = true;
        child.PlacePieceAt("7,13");
        child.Walk("7,12 7,11");
        var markers = child.World.GameObject.FindBelow<BoardHighlight>()![child.PlayerPiece];
        Assert.DoesNotContain(ChapterDriver.ParseCell("8,10", 28), markers.Select(marker => Cell.At(marker.Position)));
        child.TryBlockedMove("8,10");
        Assert.Contains("visor", Game.PlayedSoundNames);
    }

    [Fact]
    public void Mouse_squeaks_and_drops_key_when_caught()
    {
        child.PlacePieceAt("16,2");
        child.Walk("17,2");
        Assert.Equal(1, child.Count("key"));
        Game.Wait(1.5);
        Assert.Contains("squeak", Game.PlayedSoundNames);
        Game.SavePicture("castle-mouse");
    }

    [Fact]
    public void Ringing_all_eight_bells_of_star_earns_bell()
    {
        Game.RunOnMainThread(() => child.Inventory.AddItem(Game.Game.Content.Get<Item>("queen"), 1));
        child.PlacePieceAt("28,3");
        child.SwitchPiece("q");
        // The queen flies over the spikes, but can't stop there.
        child.TryBlockedMove("28,1");
        foreach (var bell in (string[])["28,0", "31,0", "31,3", "31,6", "28,6", "25,6", "25,3", "25,0"])
        {
            Assert.Equal(0, child.Count("bell"));
            child.Walk($"{bell} 28,3");
        }
        Assert.Equal(1, child.Count("bell"));
    }

    /// <summary>This board needs the queen, so she calls from the piece bar. She must stop if nobody plays.</summary>
    [Fact]
    public void Piece_in_bar_stops_calling_until_next_touch()
    {
        Game.RunOnMainThread(() => child.Inventory.AddItem(Game.Game.Content.Get<Item>("queen"), 1));
        child.PlacePieceAt("25,3");
        Game.Wait(20);
        var calls = CountCalls();
        Assert.NotEqual(0, calls);
        Game.Wait(20);
        Assert.Equal(calls, CountCalls());
        Game.Tap(new Vector2(640, 100));
        Game.Wait(6);
        Assert.True(CountCalls() > calls);

        int CountCalls() => Game.PlayedSoundNames.Count(sound => sound == "effects/hum-queen");
    }

    /// <summary>
    /// The opponent plays badly, so that every child can win. But his crown is behind two rows of pawns: two moves are not enough, even if
    /// he makes none.
    /// </summary>
    [Fact]
    public void Final_battle_cannot_be_won_in_two_moves()
    {
        child.PlacePieceAt("15,8");
        child.EnterBattle("15,7");
        var board = new BoardSimulator(child.Battle!.BattleBoard);
        Assert.NotEmpty(Moves());
        foreach (var (piece, to) in Moves())
        {
            using var trial = board.Try(piece, to);
            Assert.DoesNotContain(Moves(), next => board.FindPrey(next.Piece, next.To) is { PieceName: "" });
        }

        (BoardPieceSimulator Piece, Cell To)[] Moves() => [.. board.Pieces.Where(one => one.Team == ChessPieces.BlackTeam).ToArray()
            .SelectMany(one => one.ComputeMoves(board).Select(cell => (one, cell)))];
    }

    /// <summary>A pawn at the end of the board could never move again. In a match it becomes a queen, too.</summary>
    [Theory]
    [InlineData("13,9", "13,8")]
    [InlineData("15,9", "16,8")]
    public void Pawn_becomes_queen_at_end_of_final_battle(string from, string to)
    {
        child.PlacePieceAt("15,8");
        child.EnterBattle("15,7");
        var battle = child.Battle!;
        var pawn = battle.GetSide(player: true).First(piece => piece.PieceName == "p");
        Game.RunOnMainThread(() =>
        {
            foreach (var other in battle.GetSide(player: false).Where(piece => piece.PieceName == "p"))
            {
                battle.BattleBoard.RemovePiece(other);
                other.GameObject.Active = false;
            }
            Put(battle.GetSide(player: false).Single(piece => piece.PieceName == "r"), "16,8");
            Put(pawn, from);
        });
        child.Tap(from);
        Game.Wait(0.2);
        child.Tap(to);
        Game.Until(() => pawn.PieceName == "q", 5);
        Game.Wait(0.5);
        Game.SavePicture($"castle-promotion-{to}");

        static void Put(BoardPiece piece, string place)
        {
            piece.Cell = ChapterDriver.ParseCell(place, ChapterTestData.Castle.Rows);
            piece.UpdatePositionFromCell();
        }
    }

    [Fact]
    public void Tap_after_final_victory_does_not_delay_ending_film()
    {
        child.PlacePieceAt("15,8");
        child.WinBattle("15,7");
        child.Tap("15,7");
        Game.Until(() => child.Scene.Services.Get<Screens>().Open is [CutsceneSheet], 5);
        Game.ExpectNoFailures();
    }

    /// <summary>The spectators beside the last battle are pieces on its board when it is played again.</summary>
    [Fact]
    public void Spectators_disappear_when_final_battle_is_replayed()
    {
        child.PlacePieceAt("15,8");
        child.WinBattle("15,7");
        Game.Until(() => child.Scene.Find<Fortress>() is { FinalBattleWon: true });
        Game.Until(() => child.IsSheetOpen);
        child.CloseCelebration();
        child.GoTo("15,8");
        Game.Wait(1);
        Game.SavePicture("castle-won");
        Assert.DoesNotContain("k", Cheering());
        Assert.Contains("q", Cheering());
        child.EnterBattle("15,7");
        Game.SavePicture("castle-again");
        Assert.Empty(Cheering());

        IEnumerable<string> Cheering() => child.Scene.All<Teammate>().Where(one => one.GameObject.Child("BodyRoot") is { Active: true })
            .Select(one => one.PieceName);
    }

    /// <summary>
    /// The HUD may cover the ends of a tall board: the piece bar and the bag at the bottom, the item counters at the top.
    /// </summary>
    [Theory]
    [InlineData("24,3", "31,7")]
    [InlineData("31,8", "25,14")]
    [InlineData("15,13", "15,7")]
    public void Exit_is_visible_from_start_of_tall_board(string start, string way)
    {
        Game.RunOnMainThread(() => child.Inventory.AddItem(Game.Game.Content.Get<Item>("coin"), 48));
        child.PlacePieceAt(start);
        Game.Wait(2);
        var place = Game.Game.Display.Camera!.ToScreen(ChapterDriver.ParseCell(way, ChapterTestData.Castle.Rows).Centre);
        Assert.InRange(place.Y, 100, 720);
        Assert.Null(Game.Game.Input.FindArea(place)?.GameObject.FindAbove<Canvas>());
    }
}
