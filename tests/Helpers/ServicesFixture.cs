using Pawnhollow.LocalServices;

namespace Pawnhollow.Tests;

/// <summary>Services of its own for each class of tests, on a free port. They can be stopped, and started again as they were.</summary>
public sealed class ServicesFixture : IAsyncLifetime
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
    private readonly FaultInjection faultInjection = new();

    public ServiceHost Services { get; private set; } = null!;

    /// <summary>Whether the real blob store is asked for.</summary>
    public bool WantsBlobStore { get; init; }

    public async ValueTask InitializeAsync()
    {
        Services = await Start(0);
        ResetFaults();
        // The first answer takes long where many tests begin at once, and games don't wait for ever.
        using var visitor = new HttpClient { Timeout = Timeout.InfiniteTimeSpan };
        await visitor.GetStringAsync(Services.Address);
    }

    /// <summary>All is well again, whatever a test has let go wrong.</summary>
    public void ResetFaults()
    {
        var usual = new FaultInjection();
        (faultInjection.FaultMode, faultInjection.Only, faultInjection.ForgetsChildren, faultInjection.Configuration, faultInjection.SchoolTokens) =
            (usual.FaultMode, usual.Only, usual.ForgetsChildren, usual.Configuration, usual.SchoolTokens);
        faultInjection.Gate = faultInjection.Silence = Task.CompletedTask;
        // A slow service shall be slower than a game, whose own clock is slow on a busy machine, too.
        (faultInjection.Delay, faultInjection.Clock) = (TimeSpan.FromHours(1), usual.Clock);
    }

    /// <summary>What the children of an account are called there.</summary>
    public IReadOnlyList<string> ChildrenOf(string account) =>
        Services.TestUserStore.Ask(all => all.Children.Where(child => child.Parent == account).Select(child => child.Nickname).ToArray());

    /// <summary>Pulls the plug, and puts it in again when what is given is over.</summary>
    public async Task WhileStopped(Action action)
    {
        var port = new Uri(Services.Address).Port;
        await Services.DisposeAsync();
        action();
        Services = await Start(port);
        ResetFaults();
    }

    public async ValueTask DisposeAsync()
    {
        await Services.DisposeAsync();
        for (var tries = 100; ; tries--)
        {
            try
            {
                Directory.Delete(folder, true);
                return;
            }
            catch (IOException) when (tries > 0)
            {
                // A request that nobody waits for may still be writing.
                await Task.Delay(100);
            }
        }
    }

    private Task<ServiceHost> Start(int port) => ServiceHost.Start(
        new ServiceHostSettings { Folder = folder, Port = port, FaultInjection = faultInjection, WantsBlobStore = WantsBlobStore });
}
