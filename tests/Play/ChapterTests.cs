using Pawnhollow.Content;
using Pawnhollow.Scenes;

namespace Pawnhollow.Tests;

/// <summary>A chapter is data: two boards from a few lines of text are played from the beach on.</summary>
public sealed class ChapterTests
{
    private static readonly string Boards = Path.Combine(AppContext.BaseDirectory, "assets", "boards");

    private static readonly BoardLegend Legend = new BoardLegend().Ground('.', "meadow/grass")
        .Thing('K', "Leader").Thing('o', "items/coin").Thing('#', "meadow/rock-1");

    private static readonly BoardPlan Meadow = new BoardPlan("Meadow") { Map = "meadow", Rules = "World" }.With(
        Legend.Read("Clover", "..#\nK.o\n.#.") with { Composite = true, Edge = BoardEdge.Cliff },
        Legend.Read("Molehill", "..#\n...\n.o.", new Cell(3, 0)) with { Composite = true, Edge = BoardEdge.Cliff });

    [Fact]
    public void TheNextChapterGoesOnWithWhatTheChildHas()
    {
        using var child = new ChapterPlayer("Beach", 20, parts: Install);
        child.Begin("9,17");
        child.Walk("10,17 11,16");
        var coins = child.Count("coin");
        child.Begin("25,2");
        child.Game.Tap(child.Leader.Cell + new Cell(1, 0));
        child.GoOn("Meadow", 3);
        child.Game.Wait(1);
        child.Game.Save("second-chapter");
        child.Walk("1,1 2,1 3,1 4,2");
        child.Game.Wait(1);
        Assert.Equal((coins + 2, 1), (child.Count("coin"), child.Scene.Find<BoardTrail>()!.Reached));
        child.GoHome();
        child.GoIn();
        Assert.Equal((new Cell(4, 0), coins + 2), (child.Leader.Cell, child.Count("coin")));
        child.Game.ExpectNoFailures();
    }

    /// <summary>The gate of the beach stands open here.</summary>
    private static void Install(Game game)
    {
        var beach = TiledMap.Parse("beach.tmx", Read("beach.tmx"), Read);
        game.Content.Add<SceneTemplate>("Beach", new Chapter(BoardMap.Read(beach)[0], "beach"));
        game.Content.Add<SceneTemplate>("Meadow", new Chapter(Meadow, "meadow") { Horizon = [new("castle")] });
        game.Services.Unbind<WorldSettings>();
        game.Services.Bind(new WorldSettings(new World("Story", [new(new SceneField("Beach")), new(new SceneField("Meadow"))])));
    }

    private static string Read(string file) => File.ReadAllText(Path.Combine(Boards, file)).Replace("beach/gate", "beach/way-on");
}
