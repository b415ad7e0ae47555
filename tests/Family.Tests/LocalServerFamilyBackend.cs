using Pawnhollow.Backend;
using Pawnhollow.Family;
using Pawnhollow.LocalServices;

namespace Pawnhollow.Tests;

/// <summary>Real servers on this machine, with parents who log in on a web page.</summary>
internal sealed class LocalServerFamilyBackend : IFamilyBackend
{
    private readonly ServicesFixture fixture;
    private readonly string addresses = Path.GetTempFileName();
    private readonly List<BrowserDriver> visitors = [];

    public LocalServerFamilyBackend(ServicesFixture fixture)
    {
        this.fixture = fixture;
        fixture.ResetFaults();
        fixture.Services.Addresses.Write(addresses);
        fixture.Services.TestUserStore.Change(all => all.Children.RemoveAll(_ => true));
    }

    public bool HasStoragePerGame => false;

    public IReadOnlyList<Action<Game>> Before => [game => new BackendInstaller(addresses).Install(game.Services)];

    public IReadOnlyList<Action<Game>> After => [];

    public async Task<AuthorizationToken> SignIn(Game game, string parent, CancellationToken token)
    {
        // A parent gives up if the login page does not open.
        if (fixture.Services.FaultInjection.FaultMode == FaultMode.ConnectionDropped) throw new BackendNetworkException("The page does not open.");
        fixture.Services.TestUserStore.Change(all =>
        {
            if (!all.People.Exists(person => person.Name == parent)) all.People.Add(new Person { Id = $"{Guid.NewGuid()}", Role = Role.Parent, Name = parent });
            return true;
        });
        var browserDriver = new BrowserDriver { Name = parent };
        visitors.Add(browserDriver);
        game.Browser.Opener = browserDriver.Open;
        return await game.Services.Get<LoginPages>().Open(AuthenticationChoice.Login, token);
    }

    public void SetFault(FamilyFault fault)
    {
        fixture.ResetFaults();
        fixture.Services.FaultInjection.HidesChildren = fault == FamilyFault.NoChildren;
        (fixture.Services.FaultInjection.FaultMode, fixture.Services.FaultInjection.PathFilter) = fault switch
        {
            FamilyFault.Down => (FaultMode.ConnectionDropped, ""),
            FamilyFault.NoStorage => (FaultMode.ServerError, "/family/v2/storage"),
            _ => (FaultMode.None, ""),
        };
    }

    public void Dispose()
    {
        SetFault(FamilyFault.None);
        foreach (var browserDriver in visitors) browserDriver.Dispose();
        File.Delete(addresses);
    }
}
