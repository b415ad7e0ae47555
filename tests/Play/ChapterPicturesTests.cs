namespace Pawnhollow.Tests;

/// <summary>Saves pictures of all boards as the player first sees them: out/pictures/place-BeachChapter-1.png and so on.</summary>
public sealed class ChapterPicturesTests
{
    [Theory]
    [MemberData(nameof(ChapterTestData.Names), MemberType = typeof(ChapterTestData))]
    public void King_is_visible_on_every_board_of_chapter(string chapter)
    {
        var book = ChapterTestData.All[chapter];
        using var child = book.Open();
        // Each pond has its whole shore, even if it extends beyond the cells.
        Assert.All(child.Scene.All<Shoreline>(), land => Assert.True(land.Ponds is null || land.Bounds.Contains(land.Ponds.Bounds)));
        foreach (var (number, place) in book.BoardStarts.Split(' ').Index())
        {
            child.Game.RunOnMainThread(() =>
            {
                child.PlayerPiece.Cell = ChapterDriver.ParseCell(place, book.Rows);
                child.PlayerPiece.UpdatePositionFromCell();
            });
            child.Game.Wait(4);
            child.Game.SavePicture($"place-{chapter}-{number + 1}");
            Assert.Equal(number, child.Scene.Find<BoardSequence>()!.CurrentIndex);
            var camera = child.Game.Game.Display.Camera!;
            if (number == 0)
            {
                // Beside the king, the heads in the piece bar reach 131 pixels above the lower edge of the window.
                Assert.InRange(camera.ToScreen(child.PlayerPiece.Cell.Corner).Y, 0, 720 - 132);
                // Behind the bar, a tree would lose its trunk.
                Assert.DoesNotContain(child.Scene.All<SceneryEdgeFade>().Select(tree => tree.GameObject.FindBelow<Sprite>()!), tree =>
                    tree.Opacity > 0 && camera.ToScreen(tree.GameObject.WorldPosition) is { X: > 313 and < 968, Y: > 720 - 132 });
            }
            var king = child.PlayerPiece.GameObject.WorldPosition;
            Assert.True(camera.View.Contains(king.X, king.Y), $"Nobody sees the king at {place}.");
        }
        child.Game.ExpectNoFailures();
    }
}
