using Pawnhollow.Content;
using Pawnhollow.Scenes;

namespace Pawnhollow.Tests;

/// <summary>A chapter can be defined by data alone: plays two boards from a few lines of text.</summary>
public sealed class ChapterTests
{
    private static readonly BoardLegend Legend = new BoardLegend().Ground('.', "meadow/grass")
        .Object('K', "Leader").Object('o', "items/coin").Object('#', "meadow/rock-1")
        .Object('<', "meadow/way-on", definition => definition.With("back", nameof(BeachChapter))).Object('>', "meadow/way-on");

    private static readonly BoardDefinition Meadow = new BoardDefinition("Meadow") { Map = "meadow", Rules = "World" }.With(
        Legend.Read("Clover", "...#\n<K.o\n..#.") with { Composite = true, Edge = BoardEdge.Cliff },
        Legend.Read("Molehill", "..#\n..>\n.o.", new Cell(4, 0)) with { Composite = true, Edge = BoardEdge.Cliff });

    [Fact]
    public void Gate_stays_closed_without_next_chapter()
    {
        using var child = new ChapterDriver("Meadow", 3, parts: game => Install(game, nameof(BeachChapter), "Meadow"));
        child.Walk("2,1 3,1 4,1 5,1");
        child.TapBarrier("6,1");
        child.Game.ExpectNoFailures();
    }

    [Fact]
    public void Hunting_piece_sends_back_player_within_its_reach()
    {
        var legend = Legend.Object('r', "meadow/wanderer", definition => definition.With("piece", "r").With("hunts", "true"));
        var board = new BoardDefinition("Yard") { Map = "meadow", Rules = "World" }.With(
            legend.Read("Alley", "K.r") with { Composite = true, Edge = BoardEdge.Cliff });
        using var child = new ChapterDriver("Meadow", 1,
            parts: game => game.Content.Add<SceneTemplate>("Meadow", new Chapter(board, Content.Meadow.Landscape)));
        var rook = child.Scene.Find<BoardPieceEnemy>()!.GameObject.Get<BoardPiece>();
        child.TryBlockedMove("1,0");
        Assert.True(rook.IsKnownToPlayer);
        child.Game.ExpectNoFailures();
    }

    /// <summary>
    /// The next chapter can fail to load while the old one is still visible, or after it was unloaded and only the title is left.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Player_resumes_before_gate_if_next_chapter_is_broken(bool atOnce)
    {
        using var child = new ChapterDriver("Meadow", 3, parts: game =>
        {
            Install(game, "Meadow", "Broken");
            game.Content.Add<SceneTemplate>("Broken", new BrokenChapter(atOnce));
        });
        child.PlacePieceAt("5,1");
        child.Game.Wait(3);
        var visit = child.Scene.Services.Get<WorldContext>();
        var played = visit.ElapsedTime;
        child.Tap("6,1");
        child.Game.WaitForExternal(() => child.Game.Failures.Any());
        child.Game.Wait(2);
        Assert.Equal(atOnce, !child.HasLeftChapter);
        Assert.True(visit.ElapsedTime >= played, $"Of {played:0.0} s played here, {visit.ElapsedTime:0.0} s are left.");
        child.ReturnToChapter();
        Assert.Equal(new Cell(5, 1), child.PlayerPiece.Cell);
        child.Walk("5,2");
    }

    [Fact]
    public void Going_home_while_stepping_through_gate_opens_title()
    {
        using var child = new ChapterDriver("Meadow", 3, parts: game => Install(game, "Meadow", nameof(BeachChapter)));
        child.PlacePieceAt("5,1");
        child.Game.Tap(new Cell(6, 1));
        child.Game.RunOnMainThread(() => _ = child.Game.Game.Services.Get<SceneSystem>().LoadScene(nameof(Title)));
        child.Game.WaitForExternal(() => child.HasLeftChapter);
        child.Game.Wait(3);
        Assert.Equal(nameof(Title), child.Game.Game.Scenes.Active!.Name);
        child.ReturnToChapter();
        Assert.Equal(new Cell(5, 1), child.PlayerPiece.Cell);
        child.Game.ExpectNoFailures();
    }

    [Fact]
    public void Map_shows_own_sign_of_chapter_in_same_landscape()
    {
        using var child = new ChapterDriver("Meadow", 3, parts: game =>
        {
            Install(game, "Meadow", "Pond");
            game.Content.Add<SceneTemplate>("Pond", new Chapter(Meadow, Content.Meadow.Landscape) { MapIcon = "map/to-snow" });
        });
        child.Game.Tap("map");
        child.Game.Wait(1);
        var signs = child.Scene.All<MapBeacon>().Select(beacon => beacon.BeaconType.IconTemplate().GameObject.Name).ToArray();
        Assert.Contains("map/to-snow", signs);
        Assert.DoesNotContain("map/to-meadow", signs);
    }

    [Fact]
    public void Story_can_begin_chapter_on_another_board()
    {
        using var child = new ChapterDriver("Meadow", 3, parts: game =>
        {
            Install(game);
            var part = new World.Chunk(new SceneField("Meadow")) { StartPosition = new Cell(5, 1).Centre };
            game.Services.Unbind<WorldSettings>();
            game.Services.Bind(new WorldSettings(new World("Story", [part])));
        });
        Assert.Equal(new Cell(5, 1), child.PlayerPiece.Cell);
        child.Walk("5,2 4,1");
        child.Game.ExpectNoFailures();
    }

    private static void Install(Game game, params string[] chapters)
    {
        game.Content.Add<SceneTemplate>("Meadow", new Chapter(Meadow, Content.Meadow.Landscape) { Horizon = [new("castle")] });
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
