using System.Numerics;
using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>The map of the first chapter shows the player's progress.</summary>
public sealed class ChapterMapTests
{
    /// <summary>
    /// Children tap the picture, not the cell below it. A locked board is marked by a bud and keeps the map open; the next board is marked
    /// by a flower and closes it.
    /// </summary>
    [Fact]
    public void Map_closes_on_tap_of_next_board_but_not_of_locked_one()
    {
        using var child = new BeachPlayer();
        var (game, map) = (child.Game, child.Scene.Services.Get<MapView>());
        child.PlacePieceAt("26,10");
        game.Tap("map");
        game.Wait(2);
        Touch(WorldMap.Closed, new(22, -30));
        game.SavePicture("chapter-bud");
        Assert.Contains("effects/locked", game.PlayedSoundNames);
        Assert.True(map.IsOpen);
        Touch(WorldMap.Next, new(-25, 25));
        Assert.False(map.IsOpen);
        game.ExpectNoFailures();

        void Touch(MapBeaconType type, Vector2 beside)
        {
            var viewer = child.Scene.Services.Get<MapBeaconViewer>();
            var icons = child.Scene.All<MapBeacon>().Where(sign => sign.BeaconType == type).Select(viewer.GetIcon);
            game.Tap(icons.Select(icon => icon.ScreenPosition).First(place => place is { X: > 50 and < 1200, Y: > 120 and < 650 }) + beside);
            game.Wait(0.5);
        }
    }

    /// <summary>Distant boards are empty while the player walks. The map pauses the game, but must still fade in what is on them.</summary>
    [Fact]
    public void Map_shows_creatures_on_all_boards_that_were_visited()
    {
        using var child = new BeachPlayer();
        child.PlacePieceAt("18,2");
        child.Game.Tap("map");
        child.Game.Wait(2);
        child.Game.SavePicture("chapter-map-visited");
        Assert.All(child.Scene.Find<BoardSequence>()!.Boards,
            board => Assert.Equal(1, board.Renderer!.Layers.Single(layer => layer.Layer == BoardLayer.Pieces).Alpha));
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(960, 720)]
    [InlineData(720, 1280)]
    public void Map_marks_current_next_and_locked_boards(int width, int height)
    {
        using var child = new BeachPlayer();
        var game = child.Game;
        game.Game.Display.Resize(width, height);
        child.PlacePieceAt("26,10");
        game.Tap("map");
        game.Wait(2);
        game.SavePicture($"chapter-{width}x{height}");
        var signs = game.Game.Scenes.All<MapBeacon>().Select(beacon => beacon.BeaconType).ToArray();
        Assert.Equal((1, 0, 1, 4), (Count(WorldMap.Here), Count(WorldMap.Visited), Count(WorldMap.Next), Count(WorldMap.Closed)));
        // The farthest board can be dragged out of the horizon fade.
        game.Drag(new(width / 2f, height / 2f), new(width / 2f, height - 50));
        game.Wait(1);
        game.SavePicture($"chapter-{width}x{height}-far");
        Assert.InRange(game.Game.Display.Camera!.ToScreen(BeachPlayer.At("12,0").Centre).Y, 120, height);
        game.Tap("close map");
        game.Wait(1);
        child.Walk("25,9");
        game.ExpectNoFailures();

        int Count(MapBeaconType type) => signs.Count(sign => sign == type);
    }
}
