using Pawnhollow.Content;
using Pawnhollow.Framework;

namespace Pawnhollow.Tests;

/// <summary>Rules for every screen that opens over the game.</summary>
public sealed class ScreensTests
{
    /// <summary>Many children double-tap, also where the second tap would close the screen again.</summary>
    [Theory]
    [InlineData("menu", "menu")]
    [InlineData("bag", "close")]
    [InlineData("map", "close map")]
    public void Second_tap_of_double_tap_does_not_undo_first(string opener, string closer)
    {
        using var child = new BeachPlayer();
        var game = child.Game;
        var screens = child.Scene.Services.Get<Screens>();
        foreach (var pause in (double[])[0.05, 0.15, 0.25, 0.4])
        {
            TouchTwice(opener, pause);
            game.Wait(1);
            Assert.Single(screens.Open);
            TouchTwice(closer, pause);
            game.Wait(1);
            Assert.Empty(screens.Open);
        }
        game.ExpectNoFailures();

        void TouchTwice(string button, double pause)
        {
            var place = game.Game.Input.Find(button)!.Value;
            game.Tap(place);
            game.Wait(pause);
            game.Tap(place);
        }
    }

    [Theory]
    [InlineData(0.05)]
    [InlineData(0.2)]
    [InlineData(0.4)]
    public void Double_tap_on_map_button_of_WonScreen_opens_map(double pause)
    {
        using var child = new BeachPlayer();
        var game = child.Game;
        game.RunOnMainThread(child.Scene.Find<CrownCelebration>()!.CelebrateEnd);
        game.Wait(4);
        var place = game.Game.Input.Find("map from crown")!.Value;
        game.Tap(place);
        game.Wait(pause);
        game.Tap(place);
        game.Wait(2);
        Assert.False(child.HasLeftChapter);
        Assert.True(child.Scene.Find<BoardSequence>()!.IsMapOpen);
        game.ExpectNoFailures();
    }

    /// <summary>A screen can be reopened even in the frame in which it closes, while its events are still being raised.</summary>
    [Fact]
    public void Screen_can_reopen_in_frame_in_which_it_closes()
    {
        using var child = new BeachPlayer();
        var game = child.Game;
        var screens = child.Scene.Services.Get<Screens>();
        game.Tap("bag");
        game.Wait(1);
        var bag = Assert.Single(screens.Open);
        game.Press(Key.Escape);
        game.Until(() => screens.Open.Count == 0);
        game.RunOnMainThread(() => _ = screens.Show(bag));
        game.Wait(1);
        Assert.Equal([bag], screens.Open);
        game.ExpectNoFailures();
    }

    [Theory]
    [InlineData("menu")]
    [InlineData("bag")]
    [InlineData("map")]
    public void Walking_piece_stands_still_while_screen_is_open(string opener)
    {
        using var child = new BeachPlayer();
        var game = child.Game;
        game.Tap(BeachPlayer.At("9,16"));
        game.Wait(0.2);
        game.Tap(opener);
        var (place, time) = (child.PlayerPiece.GameObject.WorldPosition, game.Game.Clock.Time);
        Assert.NotEqual(BeachPlayer.At("9,16").Centre, place);
        game.Wait(5);
        Assert.Equal((place, time), (child.PlayerPiece.GameObject.WorldPosition, game.Game.Clock.Time));
        game.Press(Key.Escape);
        game.Until(() => child.World.PlayerTurn && child.PlayerPiece.Cell == BeachPlayer.At("9,16"));
        game.ExpectNoFailures();
    }

    /// <summary>Only the menu is tested, because bag and map can't be opened during a battle.</summary>
    [Fact]
    public void Battle_stands_still_while_menu_is_open()
    {
        using var child = new BeachPlayer();
        var game = child.Game;
        child.PlacePieceAt("11,2");
        child.EnterBattle("12,2");
        var battle = child.Battle!;
        game.Tap(BeachPlayer.At("12,1"));
        game.Wait(0.2);
        game.Tap(BeachPlayer.At("15,1"));
        game.Wait(0.3);
        game.Tap("menu");
        var (before, isWalking) = (Places(), !battle.PlayerTurn);
        game.Wait(5);
        Assert.Equal((before, true), (Places(), isWalking));
        game.Press(Key.Escape);
        game.Until(() => battle.PlayerTurn);
        child.PlayBattleMoves("15,1-15,2 15,2-16,2");
        Assert.True(battle.IsWon);
        game.ExpectNoFailures();

        string Places() => string.Join(' ', child.Scene.All<BoardPiece>().Select(piece => piece.GameObject.WorldPosition));
    }

    [Fact]
    public void Broken_screen_is_logged_and_play_continues()
    {
        using var child = new BeachPlayer();
        var screens = child.Scene.Services.Get<Screens>();
        foreach (var broken in new Sheet[] { new Broken(isBuilt: false), new Broken(isBuilt: true) })
        {
            var shown = child.Game.Begin(() => screens.Show(broken));
            child.Game.Wait(0.5);
            Assert.True(shown.IsCompletedSuccessfully);
        }
        Assert.Equal(2, child.Game.Failures.Count());
        child.Walk("9,16");
    }

    private sealed class Broken(bool isBuilt) : Sheet("Broken")
    {
        protected override void OnCreated()
        {
            if (!isBuilt) throw new InvalidOperationException("Nobody has painted this.");
        }

        protected override Task AnimateIn() => throw new InvalidOperationException("The door is stuck.");
    }
}
