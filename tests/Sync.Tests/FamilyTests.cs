using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>The promise of this room: whatever happens, no child ever has less than the best it had.</summary>
public sealed class FamilyTests
{
    private const string App = "com.pawnhollow.game";

    [Fact]
    public void NoTroubleCostsAChildWhatItHasReached()
    {
        var (families, steps) = LongRun.IsWanted ? (20, 1000) : (12, 60);
        for (var seed = LongRun.FirstSeed; seed < LongRun.FirstSeed + families; seed++)
        {
            using var family = new Family(seed, _ =>
            {
                var storage = new CloudStorageStub();
                return child => new ProfileStorage(
                    new CloudStorageServiceStub("parent", new CloudNetworkStub { Delay = 0 }, storage), ProfileStorage.FolderOf(child, App));
            });
            family.Live(steps);
        }
    }
}
