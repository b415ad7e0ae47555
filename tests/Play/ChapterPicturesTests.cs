namespace Pawnhollow.Tests;

/// <summary>Pictures of all boards as the child first sees them: out/pictures/place-BeachChapter-1.png and so on.</summary>
public sealed class ChapterPicturesTests
{
    [Theory]
    [MemberData(nameof(Guidebook.Names), MemberType = typeof(Guidebook))]
    public void EveryBoardHasItsOwnLook(string chapter)
    {
        var book = Guidebook.All[chapter];
        using var child = book.Open();
        foreach (var (number, place) in book.Starts.Split(' ').Index())
        {
            child.Game.Do(() =>
            {
                child.Leader.Cell = ChapterPlayer.Read(place, book.Rows);
                child.Leader.UpdatePositionFromCell();
            });
            child.Game.Wait(4);
            child.Game.Save($"place-{chapter}-{number + 1}");
        }
        child.Game.ExpectNoFailures();
    }
}
