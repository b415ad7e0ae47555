using Pawnhollow.LocalServices;

namespace Pawnhollow.Tests;

/// <summary>Local services for one test class, on a free port. They can be stopped and restarted with their data.</summary>
public sealed class ServicesFixture : IAsyncLifetime
{
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
    private readonly FaultInjection faultInjection = new();

    public ServiceHost Services { get; private set; } = null!;

    /// <summary>Whether the tests need the real blob store.</summary>
    public bool WantsBlobStore { get; init; }

    public async ValueTask InitializeAsync()
    {
        Services = await Start(0);
        ResetFaults();
        // Make the first request here: it is slow when many tests start at once, and games have timeouts.
        using var visitor = new HttpClient { Timeout = Timeout.InfiniteTimeSpan };
        await visitor.GetStringAsync(Services.Address);
    }

    /// <summary>Resets all simulated faults.</summary>
    public void ResetFaults()
    {
        var usual = new FaultInjection();
        (faultInjection.FaultMode, faultInjection.PathFilter, faultInjection.HidesChildren, faultInjection.Configuration, faultInjection.SchoolTokenLifetime) =
            (usual.FaultMode, usual.PathFilter, usual.HidesChildren, usual.Configuration, usual.SchoolTokenLifetime);
        faultInjection.RequestGate = faultInjection.ResponseGate = Task.CompletedTask;
        // A slow service must be slower than a game, whose own clock is slow on a busy machine, too.
        (faultInjection.Delay, faultInjection.Clock) = (TimeSpan.FromHours(1), usual.Clock);
    }

    /// <summary>The nicknames that the services store for the children of an account.</summary>
    public IReadOnlyList<string> ChildrenOf(string account) =>
        Services.TestUserStore.Read(all => all.Children.Where(child => child.Parent == account).Select(child => child.Nickname).ToArray());

    /// <summary>Stops the services, runs the action, and starts them again on the same port.</summary>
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
        // Null if the services could not start. An exception here would hide the reason.
        if (Services is not null) await Services.DisposeAsync();
        for (var tries = 100; ; tries--)
        {
            try
            {
                Directory.Delete(folder, true);
                return;
            }
            catch (IOException) when (tries > 0)
            {
                // An abandoned request may still be writing.
                await Task.Delay(100);
            }
        }
    }

    private Task<ServiceHost> Start(int port) => ServiceHost.Start(
        new ServiceHostSettings { Folder = folder, Port = port, FaultInjection = faultInjection, WantsBlobStore = WantsBlobStore });
}
