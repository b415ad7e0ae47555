/*
 * Plays SyncSimulation against two kinds of cloud: an in-memory stub, over several seeds, and
 * local services with a blob store, for a single seed. Each test hands the simulation a factory
 * that opens a ProfileStorage for a child, in the folder that FolderOf derives from the child and
 * App. The tests assert nothing themselves, so a lost save has to surface as an exception from the
 * run.
 */
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Synchronisation never undoes progress or purchases, unless the child has more progress on another device.</summary>
public sealed class SyncSimulationTests
{
    private const string App = "com.pawnhollow.game";

    [Fact]
    public void SyncSimulation_loses_no_progress_with_in_memory_cloud()
    {
        var (families, steps) = LongTests.IsWanted ? (20, 1000) : (12, 60);
        LongTests.PlayAll(families, seed =>
        {
            // Created once per seed, outside the factory, so uploads through one ProfileStorage
            // are visible through the others. The network stub is created anew for each.
            var storage = new CloudStorageStub();
            using var game = new TestGame();
            using var syncSimulation = new SyncSimulation(seed, game, child => new ProfileStorage(
                new CloudStorageServiceStub("parent", new CloudNetworkStub { Delay = 0 }, storage), ProfileStorage.FolderOf(child, App)));
            syncSimulation.Run(steps);
        }, atOnce: 6);
    }

    /// <summary>Uses a real blob store, because the in-memory one may share wrong assumptions with these tests.</summary>
    [Fact]
    public async Task SyncSimulation_loses_no_progress_with_real_blob_store()
    {
        await using var fixture = new ServicesFixture { WantsBlobStore = true };
        await fixture.InitializeAsync();
        fixture.Services.TestUserStore.Change(all =>
        {
            for (var child = 0; child < 2; child++)
                all.Children.Add(new LocalServices.Child { Id = $"child-{child}", Parent = "parent-eva", Nickname = $"Child {child}" });
            return all;
        });
        // Disposal runs in reverse order: the simulation ends before the login whose game it uses,
        // and the fixture goes last.
        using var parent = new CloudLogin(fixture.Services, "Eva Lind");
        using var syncSimulation = new SyncSimulation(
            LongTests.FirstSeed, parent.Game, child => new ProfileStorage(parent.Family(), ProfileStorage.FolderOf(child, App)))
        { HasRealCloud = true };
        syncSimulation.Run(LongTests.IsWanted ? 2000 : 50);
    }
}
