using System.Numerics;
using Pawnhollow.Content;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>Scenery is either well visible or hidden: a mere tip would seem to lie on the piece bar, and a trunk without its top to be broken.</summary>
public sealed class SceneryEdgeFadeTests
{
    [Theory]
    [MemberData(nameof(ChapterTestData.Names), MemberType = typeof(ChapterTestData))]
    public void Scenery_at_edge_of_view_is_fully_visible_or_hidden(string chapter)
    {
        using var child = ChapterTestData.All[chapter].Open();
        var horizon = child.Scene.Services.Get<Horizon>();
        Sprite[] scenery = [.. child.Scene.All<SceneryEdgeFade>().Select(one => one.GameObject.FindBelow<Sprite>()!)];
        var seen = 0;
        foreach (var start in ChapterTestData.All[chapter].BoardStarts.Split(' '))
        {
            child.PlacePieceAt(start);
            child.Game.Wait(2);
            var (edge, line) = (horizon.ForegroundTopY!.Value, horizon.HorizonY!.Value);
            foreach (var one in scenery)
            {
                var (feet, top) = (one.GameObject.WorldPosition.Y, one.WorldBounds.Bottom);
                if (feet > edge && top < line) Assert.Equal(1, one.Opacity);
                else if (top < edge + 0.2f || feet > line) Assert.Equal(0, one.Opacity);
                else continue;
                seen++;
            }
        }
        Assert.Equal(scenery.Length > 0, seen > 0);
    }

    /// <summary>Transparent space and glow above an object don't count: only its tip is above the edge.</summary>
    [Theory]
    [InlineData(nameof(CastleChapter), "4,25", "snow/things/lantern")]
    [InlineData(nameof(SnowChapter), "13,14", "snow/things/fir-2")]
    public void Scenery_of_which_only_tip_would_show_is_hidden(string chapter, string start, string picture)
    {
        using var child = ChapterTestData.All[chapter].Open();
        child.PlacePieceAt(start);
        child.Game.Wait(2);
        var edge = child.Scene.Services.Get<Horizon>().ForegroundTopY!.Value;
        var tip = child.Scene.All<SceneryEdgeFade>().Where(one => one.GameObject.Name == picture).Select(one => one.GameObject.FindBelow<Sprite>()!)
            .Single(one => one.GameObject.WorldPosition.Y < edge && one.WorldBounds.Bottom > edge);
        Assert.Equal(0, tip.Opacity);
    }

    /// <summary>Near the horizon, the ground fades out. If the front side of a cell did not fade with it, a brown strip would lie on the lawn.</summary>
    [Fact]
    public void Front_side_of_cell_fades_before_horizon()
    {
        var book = ChapterTestData.All[nameof(MeadowChapter)];
        using var child = book.Open();
        child.PlacePieceAt(book.BoardStarts.Split(' ')[2]);
        child.Game.Wait(4);
        var edge = ChapterDriver.ParseCell("23,16", book.Rows).Corner + new Vector2(0.5f, 0);
        Assert.InRange(child.Scene.Services.Get<Horizon>().HorizonY!.Value - edge.Y, 0.8f, 1.2f);
        using var picture = child.Game.Game.Display.Snapshot();
        var (side, lawn) = (ColourBelowEdge(0.1f), ColourBelowEdge(0.4f));
        Assert.InRange(side.Red - side.Green, lawn.Red - lawn.Green - 15, lawn.Red - lawn.Green + 15);

        SKColor ColourBelowEdge(float distance)
        {
            var point = child.Game.Game.Display.Camera!.ToScreen(edge - new Vector2(0, distance));
            return picture[(int)point.X, (int)point.Y];
        }
    }
}
