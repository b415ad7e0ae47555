using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>A designer who changes the boards of a chapter hears from here whether a child could get stuck.</summary>
public sealed class DeadEndTests
{
    private static readonly string Boards = Path.Combine(AppContext.BaseDirectory, "assets", "boards");

    [Theory]
    [MemberData(nameof(Guidebook.Names), MemberType = typeof(Guidebook))]
    public void FromEverywhereThereIsAWayOn(string chapter)
    {
        using var child = Guidebook.All[chapter].Open();
        Assert.Empty(FindDeadEnds(Guidebook.All[chapter], child.Scene));
    }

    [Theory]
    [InlineData("value=\"3 coins\"", "value=\"30 coins\"", "Door")]
    [InlineData("class=\"beach/shell\"", "class=\"beach/rock-1\"", "the goal")]
    [InlineData("class=\"beach/jellyfish\"", "class=\"beach/rock-1\"", "the goal")]
    public void AMapInWhichOneGetsStuckIsFoundOut(string text, string change, string where)
    {
        var map = TiledMap.Parse("beach.tmx", Read("beach.tmx"), Read);
        using var game = new TestGame(AllContent.Install);
        var scene = game.Load(new Chapter(BoardMap.Read(map)[0], "beach"));
        Assert.Contains(FindDeadEnds(Guidebook.Beach, scene), fault => fault.Contains(where));

        string Read(string file) => File.ReadAllText(Path.Combine(Boards, file)).Replace(text, change);
    }

    private static IReadOnlyList<string> FindDeadEnds(Guidebook book, Scene scene) =>
        new ChapterWays(scene, book.Meet).FindDeadEnds(book.IsGoal);
}
