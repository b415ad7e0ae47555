using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>Searches all boards for places where the player could get stuck, such as after a change to a map.</summary>
public sealed class DeadEndTests
{
    private static readonly string Boards = Path.Combine(AppContext.BaseDirectory, "assets", "boards");

    /// <summary>Checks a first visit, and a later one with all pieces.</summary>
    [Theory]
    [MemberData(nameof(ChapterTestData.Names), MemberType = typeof(ChapterTestData))]
    public void Chapter_has_no_dead_ends(string chapter)
    {
        using var child = ChapterTestData.All[chapter].Open();
        Assert.Empty(FindDeadEnds(ChapterTestData.All[chapter], child.Scene));
        Assert.Empty(FindDeadEnds(ChapterTestData.All[chapter], child.Scene, ChessPieces.Kinds.Keys));
    }

    [Theory]
    [InlineData(nameof(BeachChapter), "value=\"3 coins\"", "value=\"30 coins\"", "Door")]
    [InlineData(nameof(BeachChapter), "class=\"beach/shell\"", "class=\"beach/rock-1\"", "the end of board 1")]
    [InlineData(nameof(BeachChapter), "class=\"beach/jellyfish\"", "class=\"beach/rock-1\"", "the end of board 6")]
    [InlineData(nameof(MeadowChapter), "class=\"meadow/breakfast\"", "class=\"meadow/rock-1\"", "the end of board 1")]
    [InlineData(nameof(SnowChapter), "class=\"items/mitten\"", "class=\"items/coin\"", "mitten")]
    [InlineData(nameof(CastleChapter), "class=\"castle/sleepwalker\"", "class=\"castle/barrel\"", "the end of board 4")]
    [InlineData(nameof(CastleChapter), "value=\"1 key\"", "value=\"1 mitten\"", "mitten")]
    public void ChapterStateSearch_finds_dead_end_in_broken_map(string chapter, string text, string change, string where)
    {
        var book = ChapterTestData.All[chapter];
        using var game = new TestGame(AllContent.Install);
        var landscape = ((Chapter)game.Game.Content.Get<SceneTemplate>(chapter)).Landscape;
        var map = TiledMap.Parse($"{landscape.Name}.tmx", Read($"{landscape.Name}.tmx"), Read);
        var scene = game.Load(new Chapter(BoardMapReader.Read(map)[0], landscape));
        Assert.Contains(FindDeadEnds(book, scene), fault => fault.Contains(where));

        string Read(string file) => File.ReadAllText(Path.Combine(Boards, file)).Replace(text, change);
    }

    private static IReadOnlyList<string> FindDeadEnds(ChapterTestData book, Scene scene, params IEnumerable<string> morePieces)
    {
        var search = new ChapterStateSearch(scene, book);
        search.Pieces.UnionWith(morePieces);
        return search.FindDeadEnds(book.IsGoal);
    }
}
