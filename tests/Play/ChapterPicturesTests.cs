namespace Pawnhollow.Tests;

/// <summary>Pictures of all boards as the child first sees them: out/pictures/place-BeachChapter-1.png and so on.</summary>
public sealed class ChapterPicturesTests
{
    [Theory]
    [MemberData(nameof(Guidebook.Names), MemberType = typeof(Guidebook))]
    public void WhoeverComesToABoardIsSeenThere(string chapter)
    {
        var book = Guidebook.All[chapter];
        using var child = book.Open();
        // Each pond has its whole shore, also one that reaches beyond all squares.
        Assert.All(child.Scene.All<Shoreline>(), land => Assert.True(land.Ponds is null || land.Bounds.Contains(land.Ponds.Bounds)));
        foreach (var (number, place) in book.Starts.Split(' ').Index())
        {
            child.Game.Do(() =>
            {
                child.Leader.Cell = ChapterPlayer.Read(place, book.Rows);
                child.Leader.UpdatePositionFromCell();
            });
            child.Game.Wait(4);
            child.Game.Save($"place-{chapter}-{number + 1}");
            Assert.Equal(number, child.Scene.Find<BoardTrail>()!.Number);
            var king = child.Leader.Thing.WorldPosition;
            Assert.True(child.Game.Game.Display.Camera!.View.Contains(king.X, king.Y), $"Nobody sees the king at {place}.");
        }
        child.Game.ExpectNoFailures();
    }
}
