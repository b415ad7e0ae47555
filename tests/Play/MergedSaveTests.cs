namespace Pawnhollow.Tests;

/// <summary>The same chapter was played on two computers that were not synchronised.</summary>
[SlowTest]
public sealed class MergedSaveTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    /// <summary>Merging takes over what was collected, won and paid in the other save. The chapter can be finished from there.</summary>
    [Theory]
    [MemberData(nameof(ChapterTestData.Names), MemberType = typeof(ChapterTestData))]
    public void Merged_save_has_progress_of_both_and_can_be_finished(string chapter)
    {
        var random = new Random(LongTests.FirstSeed);
        for (var times = LongTests.IsWanted ? 20 : 1; times > 0; times--)
        {
            var (here, there) = (Play(chapter, $"here-{times}", random.Next(2, 15)), Play(chapter, $"there-{times}", random.Next(10, 60)));
            var joined = Path.Combine(folder, $"joined-{times}");
            using (var game = new TestGame(Content.AllContent.Install))
            {
                var file = game.Game.Services.Create<SaveMerger>().Merge(File.ReadAllBytes(here.File), File.ReadAllBytes(there.File));
                Directory.CreateDirectory(Path.Combine(joined, "data"));
                File.WriteAllBytes(FileIn(joined), file ?? File.ReadAllBytes(here.File));
            }
            using var child = ChapterTestData.All[chapter].Open(joined);
            Assert.Equal(Math.Max(here.Crowns, there.Crowns), child.Count("crown"));
            var given = child.Scene.Services.Get<InventorySystem>().ItemLedger.Deals.Select(ledgerEntry => ledgerEntry.SourceId).ToHashSet();
            // Prizes are excluded: some may still lie there after a battle.
            Assert.All(child.Scene.All<BoardPieceItem>().Where(item => item is { IsPrize: false, Giver: null }),
                item => Assert.DoesNotContain(item.SourceId, given));
            new ChapterSolver(child).Finish();
            child.Game.ExpectNoFailures();
        }
    }

    private static string FileIn(string folder) => Path.Combine(folder, "data", "profile_auto.json");

    private (string File, int Crowns) Play(string chapter, string name, int steps)
    {
        var own = Path.Combine(folder, name);
        using var child = ChapterTestData.All[chapter].Open(own);
        new ChapterSolver(child).Play(steps);
        child.Game.Wait(2);
        return (FileIn(own), child.Count("crown"));
    }
}
