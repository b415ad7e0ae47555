using Pawnhollow.Backend;
using Pawnhollow.LocalServices;

namespace Pawnhollow.Tests;

/// <summary>Services that are slow while somebody changes something there. After each test they and the town are as before.</summary>
public abstract class GivenUpTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    protected ServiceHost Services => fixture.Services;

    protected Switches Switches => Services.Switches;

    protected Town Town => Services.Town;

    public void Dispose()
    {
        fixture.Mend();
        Town.BeginAnew();
        GC.SuppressFinalize(this);
    }

    protected FamilyComputer LogInParent()
    {
        var computer = new FamilyComputer(Services);
        LogInParent(computer);
        return computer;
    }

    /// <summary>No child plays where parents change something.</summary>
    protected static void LogInParent(FamilyComputer computer)
    {
        computer.LogIn("Eva Lind");
        computer.Game.Wait(1);
    }
}
