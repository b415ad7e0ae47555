using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Some devices of a family whose cloud is in the memory, and whatever the test wants to go wrong there.</summary>
public sealed class Household : IDisposable, IChildrenCloud
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
    private readonly List<Device> devices = [];

    public TestGame Game { get; } = new();

    public CloudNetworkStub Network { get; } = new() { Delay = 0 };

    public CloudStorageStub Cloud { get; } = new();

    public ServerList Children { get; } = new("nora", "emil");

    /// <summary>Whether what is written arrives, but nobody hears of it.</summary>
    public bool LosesAnswers { get; set; }

    /// <summary>Whether anybody is signed in, to whose account the children could belong.</summary>
    public bool IsSignedIn { get; set; } = true;

    public bool Knows(IProfile profile) => IsSignedIn;

    public ProfileStorage StorageOf(IProfile profile) => new(
        new UnreliableStorage(new CloudStorageServiceStub("eva", Network, Cloud), new Random(0)) { LosesAnswers = () => LosesAnswers }, profile.Id);

    /// <summary>A device that knows the children, with what they have elsewhere.</summary>
    public Device Open(string name, double interval = 0.1)
    {
        var device = new Device(Game, Path.Combine(folder, name), Children, this, interval);
        devices.Add(device);
        Game.Play(() => device.Sync.Synchronize());
        return device;
    }

    /// <summary>Lets a child get something on a device, and leave.</summary>
    public void Play(Device device, string child, int crowns = 0, int coins = 1)
    {
        Begin(device, child).Earn(crowns, coins);
        Game.Play(device.Playing!.Quit);
    }

    public Device.PlaySession Begin(Device device, string child)
    {
        Game.Play(() => device.Sessions.GetOrCreate(device.Profiles.Get(child)!).Start());
        return device.Playing!;
    }

    public void Dispose()
    {
        foreach (var device in devices) device.Dispose();
        Game.Dispose();
        Directory.Delete(folder, true);
    }
}
