using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Several devices of a family with an in-memory cloud, and failures to choose from.</summary>
public sealed class InMemoryCloudFamily : IDisposable, IChildrenCloud
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
    private readonly List<SyncTestDevice> devices = [];

    public TestGame Game { get; } = new();

    public CloudNetworkStub Network { get; } = new() { Delay = 0 };

    public CloudStorageStub Cloud { get; } = new();

    public FakeProfileService Children { get; } = new("nora", "emil");

    /// <summary>Whether writes arrive, but their responses get lost.</summary>
    public bool LosesResponses { get; set; }

    /// <summary>Whether the account that owns the children is logged in.</summary>
    public bool IsSignedIn { get; set; } = true;

    public bool Knows(IProfile profile) => IsSignedIn;

    public ProfileStorage StorageOf(IProfile profile) => new(
        new UnreliableStorage(new CloudStorageServiceStub("eva", Network, Cloud), new Random(0)) { LosesResponses = () => LosesResponses }, profile.Id);

    /// <summary>Starts a device and downloads the children with their saves.</summary>
    public SyncTestDevice Open(string name, double interval = 0.1)
    {
        var syncTestDevice = new SyncTestDevice(Game, Path.Combine(folder, name), Children, this, interval);
        devices.Add(syncTestDevice);
        Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        return syncTestDevice;
    }

    /// <summary>Lets a child earn something on a device, and stop playing.</summary>
    public void Play(SyncTestDevice syncTestDevice, string child, int crowns = 0, int coins = 1)
    {
        Begin(syncTestDevice, child).Earn(crowns, coins);
        Game.RunToEnd(syncTestDevice.ActiveSession!.Quit);
    }

    public SyncTestDevice.PlaySession Begin(SyncTestDevice syncTestDevice, string child)
    {
        Game.RunToEnd(() => syncTestDevice.Sessions.GetOrCreate(syncTestDevice.Profiles.Get(child)!).Start());
        return syncTestDevice.ActiveSession!;
    }

    public void Dispose()
    {
        foreach (var syncTestDevice in devices) syncTestDevice.Dispose();
        Game.Dispose();
        Directory.Delete(folder, true);
    }
}
