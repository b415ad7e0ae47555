using System.Numerics;
using Pawnhollow.Core;

namespace Pawnhollow.Tests;

/// <summary>Requirements for every chapter.</summary>
[SlowTest]
public sealed class EveryChapterTests
{
    private const int MaxTouches = 300;

    [Theory]
    [MemberData(nameof(ChapterTestData.Names), MemberType = typeof(ChapterTestData))]
    public void Chapter_can_be_finished_by_following_hints_alone(string chapter)
    {
        var book = ChapterTestData.All[chapter];
        using var child = book.Open();
        var game = child.Game;
        var finder = game.Game.Scenes.All<HintFinder>().Single();
        for (var touches = 0; !IsDone(); touches++)
        {
            Assert.True(touches < MaxTouches, $"After {touches} touches the piece is at {child.NameOf(child.PlayerPiece.Cell)}.");
            child.CloseCelebration();
            Vector2? place = null;
            game.Until(() => (place = finder.FindNextTouch()) is not null || child.IsSheetOpen || IsDone(), 30, $"a hint at {child.NameOf(child.PlayerPiece.Cell)}");
            if (place is { } touched) game.TapWorld(touched);
            game.Wait(0.1);
        }
        if (child.HasLeftChapter) Assert.Equal(ChapterTestData.Story.SkipWhile(one => one != book).ElementAt(1).Chapter, game.Game.Scenes.Active!.Name);
        game.ExpectNoFailures();

        // A knight can jump through the gate without stopping at the goal.
        bool IsDone() => child.HasLeftChapter || book.IsFinished(child);
    }

    /// <summary>Boards behind a jail need the friend who was freed there. A chapter may have any number of jails, or none.</summary>
    [Theory]
    [MemberData(nameof(ChapterTestData.Names), MemberType = typeof(ChapterTestData))]
    public void Freed_piece_is_restored_if_missing_from_save(string chapter)
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        string[] friends;
        using (var child = ChapterTestData.All[chapter].Open(folder))
        {
            var jails = child.Scene.All<BoardJail>(includeInactive: true).ToArray();
            friends = [.. jails.Select(jail => jail.PieceItem.Name)];
            child.Game.RunOnMainThread(() =>
            {
                foreach (var jail in jails)
                {
                    if (child.Count(jail.PieceItem.Name) is > 0 and var count) child.Inventory.RemoveItem(jail.PieceItem, count);
                    (jail.Open, jail.TradeCount) = (true, 1);
                }
                child.Scene.Services.Get<SaveSystem>().Save();
            });
        }
        if (friends.Length > 0)
        {
            using var child = ChapterTestData.All[chapter].Open(folder);
            Assert.All(friends, friend => Assert.Equal(1, child.Count(friend)));
            child.Game.ExpectNoFailures();
        }
        Directory.Delete(folder, true);
    }
}
