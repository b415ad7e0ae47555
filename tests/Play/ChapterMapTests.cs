using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>The map of the first chapter shows how far a child has come.</summary>
public sealed class ChapterMapTests
{
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(960, 720)]
    [InlineData(720, 1280)]
    public void ItShowsWhereTheChildWasAndWhereTheWayLeads(int width, int height)
    {
        using var child = new BeachPlayer();
        var game = child.Game;
        game.Game.Display.Resize(width, height);
        child.Begin("26,10");
        game.Tap("map");
        game.Wait(2);
        game.Save($"chapter-{width}x{height}");
        var signs = game.Game.Scenes.All<MapBeacon>().Select(beacon => beacon.BeaconType).ToArray();
        Assert.Equal((1, 0, 1, 4), (Count(WorldMap.Here), Count(WorldMap.Visited), Count(WorldMap.Next), Count(WorldMap.Closed)));
        // The farthest board can be pushed out of the haze.
        game.Drag(new(width / 2f, height / 2f), new(width / 2f, height - 50));
        game.Wait(1);
        game.Save($"chapter-{width}x{height}-far");
        Assert.InRange(game.Game.Display.Camera!.ToScreen(BeachPlayer.At("12,0").Centre).Y, 120, height);
        game.Tap("close map");
        game.Wait(1);
        child.Walk("25,9");
        game.ExpectNoFailures();

        int Count(MapBeaconType type) => signs.Count(sign => sign == type);
    }
}
