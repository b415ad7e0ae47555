using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Some devices of a family whose cloud is in the memory, and whatever the test wants to go wrong there.</summary>
public sealed class InMemoryCloudFamily : IDisposable, IChildrenCloud
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
    private readonly List<SyncTestDevice> devices = [];

    public TestGame Game { get; } = new();

    public CloudNetworkStub Network { get; } = new() { Delay = 0 };

    public CloudStorageStub Cloud { get; } = new();

    public FakeProfileService Children { get; } = new("nora", "emil");

    /// <summary>Whether what is written arrives, but nobody hears of it.</summary>
    public bool LosesAnswers { get; set; }

    /// <summary>Whether anybody is signed in, to whose account the children could belong.</summary>
    public bool IsSignedIn { get; set; } = true;

    public bool Knows(IProfile profile) => IsSignedIn;

    public ProfileStorage StorageOf(IProfile profile) => new(
        new UnreliableStorage(new CloudStorageServiceStub("eva", Network, Cloud), new Random(0)) { LosesAnswers = () => LosesAnswers }, profile.Id);

    /// <summary>A device that knows the children, with what they have elsewhere.</summary>
    public SyncTestDevice Open(string name, double interval = 0.1)
    {
        var syncTestDevice = new SyncTestDevice(Game, Path.Combine(folder, name), Children, this, interval);
        devices.Add(syncTestDevice);
        Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        return syncTestDevice;
    }

    /// <summary>Lets a child get something on a device, and leave.</summary>
    public void Play(SyncTestDevice syncTestDevice, string child, int crowns = 0, int coins = 1)
    {
        Begin(syncTestDevice, child).Earn(crowns, coins);
        Game.RunToEnd(syncTestDevice.Playing!.Quit);
    }

    public SyncTestDevice.PlaySession Begin(SyncTestDevice syncTestDevice, string child)
    {
        Game.RunToEnd(() => syncTestDevice.Sessions.GetOrCreate(syncTestDevice.Profiles.Get(child)!).Start());
        return syncTestDevice.Playing!;
    }

    public void Dispose()
    {
        foreach (var syncTestDevice in devices) syncTestDevice.Dispose();
        Game.Dispose();
        Directory.Delete(folder, true);
    }
}
