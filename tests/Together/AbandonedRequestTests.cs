using Pawnhollow.LocalServices;

namespace Pawnhollow.Tests;

/// <summary>Base class for changes through slow services. Resets their test data after each test.</summary>
public abstract class AbandonedRequestTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    protected ServiceHost Services => fixture.Services;

    protected FaultInjection FaultInjection => Services.FaultInjection;

    protected TestUserStore TestUserStore => Services.TestUserStore;

    public void Dispose()
    {
        TestUserStore.Reset();
        FaultInjection.PathFilter = "";
        GC.SuppressFinalize(this);
    }

    protected FamilyTestDevice LogInParent()
    {
        var device = new FamilyTestDevice(Services);
        LogInParent(device);
        return device;
    }

    /// <summary>Logs a parent in and stays on the profile selection, so that no child plays during the changes.</summary>
    protected static void LogInParent(FamilyTestDevice device)
    {
        device.LogIn("Eva Lind");
        device.Game.Wait(1);
    }
}
