using System.Numerics;
using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>The celebration of a new crown, and how the game continues after it.</summary>
public sealed class WonScreenTests
{
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(960, 720)]
    [InlineData(720, 1280)]
    public void WonScreen_appears_for_new_crown_and_leads_back_to_play(int width, int height)
    {
        using var child = new BeachPlayer();
        var game = child.Game;
        game.Game.Display.Resize(width, height);
        game.Wait(1);
        game.RunOnMainThread(() => child.Inventory.AddItem(game.Game.Content.Get<Item>("crown"), 2));
        game.Wait(0.4);
        if (width == 1280) child.SavePictures("won", 5, 0.3);
        game.Until(() => game.Game.Input.Find("go on from here") is not null);
        game.Wait(3);
        game.SavePicture($"won-{width}x{height}");
        // Only the melody of the crown: the one for the victory belongs to the battle.
        Assert.Equal(["effects/crown"], game.PlayedSoundNames.Where(IsMelody));
        // Players tap the path to the next board as often as the primary button.
        game.Tap(width == 960 ? "go on from here" : "Door");
        game.Wait(1);
        child.Walk("8,15");
        game.ExpectNoFailures();
    }

    /// <summary>Many children tap on, and never hit the same point twice. After a pause, a tap counts again.</summary>
    [Theory]
    [InlineData("go on from here")]
    [InlineData("Door")]
    public void Further_taps_on_WonScreen_do_not_move_piece(string button)
    {
        using var child = new BeachPlayer();
        var game = child.Game;
        child.PlacePieceAt("12,16");
        game.RunOnMainThread(() => child.Inventory.AddItem(game.Game.Content.Get<Item>("crown"), 1));
        game.Wait(5);
        var (place, cell) = (game.Game.Input.Find(button)!.Value, child.PlayerPiece.Cell);
        foreach (var offset in (int[])[0, 40, -40, 0, 30, -30])
        {
            game.Tap(place + new Vector2(offset, 0));
            game.Wait(0.45);
        }
        Assert.Equal((cell, false), (child.PlayerPiece.Cell, child.IsSheetOpen));
        game.Wait(0.5);
        game.Tap(place);
        game.Wait(1);
        Assert.NotEqual(cell, child.PlayerPiece.Cell);
        game.ExpectNoFailures();
    }

    /// <summary>The cell beside the king lies where the flower was. An impatient child does not pause before the king goes there.</summary>
    [Fact]
    public void Repeated_taps_on_cell_after_WonScreen_soon_move_piece()
    {
        using var child = new BeachPlayer();
        var game = child.Game;
        child.PlacePieceAt("12,16");
        game.RunOnMainThread(() => child.Inventory.AddItem(game.Game.Content.Get<Item>("crown"), 1));
        game.Wait(5);
        game.Tap("go on from here");
        game.Wait(0.4);
        for (var taps = 0; taps < 12; taps++)
        {
            game.Tap(BeachPlayer.At("11,17"));
            game.Wait(0.3);
        }
        game.Wait(1);
        Assert.Equal(BeachPlayer.At("11,17"), child.PlayerPiece.Cell);
        game.ExpectNoFailures();
    }

    [Fact]
    public void WonScreen_waits_until_map_is_closed()
    {
        using var child = new BeachPlayer();
        var game = child.Game;
        game.RunOnMainThread(() => child.Inventory.AddItem(game.Game.Content.Get<Item>("crown"), 1));
        game.Wait(0.5);
        game.Tap("map");
        game.Wait(5);
        game.SavePicture("won-map");
        Assert.Null(game.Game.Input.Find("go on from here"));
        Assert.Null(game.Game.Input.Find("menu"));
        game.Tap("close map");
        game.Wait(4);
        game.Tap("go on from here");
        game.Wait(1);
        child.Walk("8,15");
        game.ExpectNoFailures();
    }

    /// <summary>The player quits right after winning the crown, or while the rabbit greets behind the gate.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Missed_celebration_is_shown_once_after_restart(bool isEnd)
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        using (var child = new BeachPlayer(folder))
        {
            child.Game.RunOnMainThread(() =>
            {
                if (isEnd) child.Scene.Find<CrownCelebration>()!.CelebrateEnd();
                else child.Inventory.AddItem(child.Game.Game.Content.Get<Item>("crown"), 1);
            });
            child.Game.Wait(0.5);
        }
        foreach (var isDue in (bool[])[true, false])
        {
            using var child = new BeachPlayer(folder);
            child.Game.Wait(8);
            Assert.Equal(isDue, child.IsSheetOpen);
            if (isDue) child.Game.Tap("go on from here");
            child.Game.Wait(1);
            child.Game.ExpectNoFailures();
        }
        Directory.Delete(folder, true);
    }

    /// <summary>All friends appear, and the primary button leads on. The map also has a button for the title.</summary>
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(960, 720)]
    [InlineData(720, 1280)]
    public void WonScreen_at_chapter_end_leads_to_play_or_map(int width, int height)
    {
        using var child = new BeachPlayer();
        var game = child.Game;
        game.Game.Display.Resize(width, height);
        game.RunOnMainThread(child.Scene.Find<CrownCelebration>()!.CelebrateEnd);
        game.Wait(4);
        game.SavePicture($"end-{width}x{height}");
        Assert.Equal(["effects/won"], game.PlayedSoundNames.Where(IsMelody));
        game.Tap(width == 1280 ? "map from crown" : "go on from here");
        for (var frame = 0; frame < 90; frame++)
        {
            game.Step();
            // The HUD must not appear for a moment between this screen and the map.
            if (width == 1280) Assert.Null(game.Game.Input.Find("menu"));
        }
        Assert.Equal(width == 1280, game.Game.Input.Find("home from map") is not null);
        if (width == 1280) game.Tap("close map");
        game.Wait(1);
        child.Walk("8,15");
        game.ExpectNoFailures();
    }

    [Theory]
    [InlineData("SnowChapter", "bishop")]
    [InlineData("MeadowChapter", "knight")]
    public void Last_freed_piece_appears_at_chapter_end(string chapter, string friend)
    {
        using var child = ChapterTestData.All[chapter].Open();
        child.Game.RunOnMainThread(child.Scene.Find<CrownCelebration>()!.CelebrateEnd);
        child.Game.Wait(4);
        child.Game.SavePicture("end-" + chapter);
        Assert.NotNull(child.Game.Game.Input.Find(friend));
        child.Game.ExpectNoFailures();
    }

    private static bool IsMelody(string sound) => sound is "effects/won" or "effects/crown";
}
