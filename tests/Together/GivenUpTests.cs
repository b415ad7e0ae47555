using Pawnhollow.Backend;
using Pawnhollow.LocalServices;

namespace Pawnhollow.Tests;

/// <summary>Services that are slow while somebody changes something there. After each test they and the town are as before.</summary>
public abstract class GivenUpTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    protected ServiceHost Services => fixture.Services;

    protected FaultInjection FaultInjection => Services.FaultInjection;

    protected TestUserStore TestUserStore => Services.TestUserStore;

    public void Dispose()
    {
        fixture.ResetFaults();
        TestUserStore.BeginAnew();
        GC.SuppressFinalize(this);
    }

    protected FamilyTestDevice LogInParent()
    {
        var device = new FamilyTestDevice(Services);
        LogInParent(device);
        return device;
    }

    /// <summary>No child plays where parents change something.</summary>
    protected static void LogInParent(FamilyTestDevice device)
    {
        device.LogIn("Eva Lind");
        device.Game.Wait(1);
    }
}
