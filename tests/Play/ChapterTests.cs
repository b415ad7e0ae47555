using Pawnhollow.Content;
using Pawnhollow.Scenes;

namespace Pawnhollow.Tests;

/// <summary>A chapter is data: two boards from a few lines of text are played from the beach on, and back.</summary>
public sealed class ChapterTests
{
    private static readonly BoardLegend Legend = new BoardLegend().Ground('.', "meadow/grass")
        .Thing('K', "Leader").Thing('o', "items/coin").Thing('#', "meadow/rock-1")
        .Thing('<', "meadow/way-on", plan => plan.With("back", nameof(BeachChapter))).Thing('>', "meadow/way-on");

    private static readonly BoardPlan Meadow = new BoardPlan("Meadow") { Map = "meadow", Rules = "World" }.With(
        Legend.Read("Clover", "...#\n<K.o\n..#.") with { Composite = true, Edge = BoardEdge.Cliff },
        Legend.Read("Molehill", "..#\n..>\n.o.", new Cell(4, 0)) with { Composite = true, Edge = BoardEdge.Cliff });

    [Fact]
    public void TheGateLeadsIntoTheNextChapterAndBackWithAllThatTheChildHas()
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        int coins;
        using (var child = new ChapterPlayer(nameof(BeachChapter), 20, folder, parts: Install))
        {
            child.Begin("18,2");
            child.Enter("19,2");
            child.Fight("19,3-20,3 20,3-20,4 20,4-23,4");
            child.Walk("24,3 25,2");
            child.Game.Until(() => child.Scene.Find<WonScreen>()!.IsOpen);
            child.EndCelebration();
            child.Game.Wait(5);
            child.Game.Save("chapters-gate");
            coins = child.Count("coin");
            GoThrough(child, "26,2", "Meadow", 3);
            child.Game.Wait(1);
            child.Game.Save("chapters-next");
            child.Walk("2,1 3,1 4,1 5,2");
            ExpectSigns(child, "beach");
            GoThrough(child, "0,1", nameof(BeachChapter), 20, "4,1 3,1 2,1 1,1");
            Assert.Equal((BeachPlayer.At("25,2"), coins + 2), (child.Leader.Cell, child.Count("coin")));
            ExpectSigns(child, "meadow");
            child.Game.ExpectNoFailures();
        }
        // The gate has opened for good. In the meadow the child comes out where it went in.
        using (var child = new ChapterPlayer(nameof(BeachChapter), 20, folder, fromTitle: true, Install))
        {
            GoThrough(child, "26,2", "Meadow", 3);
            Assert.Equal((new Cell(1, 1), coins + 2), (child.Leader.Cell, child.Count("coin")));
            // Behind the other one there is nothing yet.
            child.Walk("2,1 3,1 4,1 5,1");
            child.Stay("6,1");
            child.GoHome();
            child.GoIn();
            Assert.Equal(new Cell(5, 1), child.Leader.Cell);
            child.Game.ExpectNoFailures();
        }
        Directory.Delete(folder, true);
    }

    /// <summary>It can break while the child still sees the old one, or when that is gone already and only the title is left.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhenTheNextChapterIsBrokenTheChildPlaysOnBeforeTheGate(bool atOnce)
    {
        using var child = new ChapterPlayer("Meadow", 3, parts: game =>
        {
            Install(game, "Meadow", "Broken");
            game.Content.Add<SceneTemplate>("Broken", new BrokenChapter(atOnce));
        });
        child.Begin("5,1");
        child.Tap("6,1");
        child.Game.UntilOutside(() => child.Game.Failures.Any());
        child.Game.Wait(2);
        Assert.Equal(atOnce, !child.IsAway);
        child.ComeBack();
        Assert.Equal(new Cell(5, 1), child.Leader.Cell);
        child.Walk("5,2");
    }

    private static void GoThrough(ChapterPlayer child, string gate, string chapter, int rows, string? way = null)
    {
        if (way is not null) child.Walk(way);
        child.Tap(gate);
        child.GoOn(chapter, rows);
        child.Game.Wait(0.5);
    }

    /// <summary>On the map one sees to which places the gates lead.</summary>
    private static void ExpectSigns(ChapterPlayer child, params string[] places)
    {
        child.Game.Tap("map");
        child.Game.Wait(1.5);
        child.Game.Save("chapters-map-" + places[0]);
        var signs = Grounds.Places.Select(WorldMap.To).ToArray();
        Assert.Equal(places.Select(WorldMap.To),
            child.Scene.All<MapBeacon>().Select(beacon => beacon.BeaconType).Where(type => signs.Contains(type)));
        child.Game.Tap("close map");
        child.Game.Wait(1);
    }

    private static void Install(Game game) => Install(game, nameof(BeachChapter), "Meadow");

    private static void Install(Game game, params string[] chapters)
    {
        game.Content.Add<SceneTemplate>("Meadow", new Chapter(Meadow, "meadow") { Horizon = [new("castle")] });
        game.Services.Unbind<WorldSettings>();
        var parts = chapters.Select(chapter => new World.Chunk(new SceneField(chapter)));
        game.Services.Bind(new WorldSettings(new World("Story", [.. parts])));
    }

    private sealed class BrokenChapter(bool atOnce) : SceneTemplate
    {
        public override Task Prepare(Game game, IProgress<float> progress) =>
            atOnce ? throw new InvalidOperationException("The map is lost.") : Task.CompletedTask;

        public override void Build(Scene scene) => throw new InvalidOperationException("The map is torn.");
    }
}
