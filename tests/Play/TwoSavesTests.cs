namespace Pawnhollow.Tests;

/// <summary>A child has played the same chapter on two computers that did not know of each other.</summary>
[SlowTest]
public sealed class TwoSavesTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    /// <summary>One save takes over what was found, won and paid in the other, and the chapter can be played to its end from there.</summary>
    [Theory]
    [MemberData(nameof(ChapterTestData.Names), MemberType = typeof(ChapterTestData))]
    public void AChildGoesOnWithWhatItHasFoundOnBoth(string chapter)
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
            // After a fight some of what it gives still lies there.
            Assert.All(child.Scene.All<BoardPieceItem>().Where(item => item is { IsPrize: false, Giver: null }), item => Assert.DoesNotContain(item.Place, given));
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
