namespace Pawnhollow.Tests;

/// <summary>Saves pictures of all boards as the player first sees them: out/pictures/place-BeachChapter-1.png and so on.</summary>
public sealed class ChapterPicturesTests
{
    [Theory]
    [MemberData(nameof(ChapterTestData.Names), MemberType = typeof(ChapterTestData))]
    public void WhoeverComesToABoardIsSeenThere(string chapter)
    {
        var book = ChapterTestData.All[chapter];
        using var child = book.Open();
        // Each pond has its whole shore, even if it extends beyond the cells.
        Assert.All(child.Scene.All<Shoreline>(), land => Assert.True(land.Ponds is null || land.Bounds.Contains(land.Ponds.Bounds)));
        foreach (var (number, place) in book.Starts.Split(' ').Index())
        {
            child.Game.RunOnMainThread(() =>
            {
                child.Leader.Cell = ChapterDriver.Read(place, book.Rows);
                child.Leader.UpdatePositionFromCell();
            });
            child.Game.Wait(4);
            child.Game.SavePicture($"place-{chapter}-{number + 1}");
            Assert.Equal(number, child.Scene.Find<BoardSequence>()!.CurrentIndex);
            var king = child.Leader.GameObject.WorldPosition;
            Assert.True(child.Game.Game.Display.Camera!.View.Contains(king.X, king.Y), $"Nobody sees the king at {place}.");
        }
        child.Game.ExpectNoFailures();
    }
}
