using Pawnhollow.Backend;
using Pawnhollow.Engine;
using Pawnhollow.Family;
using Pawnhollow.LocalServices;

namespace Pawnhollow.Tests;

/// <summary>Real servers on this machine, with parents who sign in on a page.</summary>
internal sealed class RealWorld : IFamilyWorld
{
    private readonly ServicesFixture fixture;
    private readonly string addresses = Path.GetTempFileName();
    private readonly List<Visitor> visitors = [];

    public RealWorld(ServicesFixture fixture)
    {
        this.fixture = fixture;
        fixture.Mend();
        fixture.Services.Addresses.Write(addresses);
        fixture.Services.Town.Change(all =>
        {
            if (!all.People.Exists(person => person.Name == "Anna Home"))
                all.People.Add(new Person { Id = "parent-anna", Role = Role.Parent, Name = "Anna Home" });
            return all.Children.RemoveAll(_ => true);
        });
    }

    public bool TellsGamesApart => false;

    public IReadOnlyList<Action<Game>> Before => [game => new BackendInstaller(addresses).Install(game.Services)];

    public IReadOnlyList<Action<Game>> After => [];

    public async Task<AuthorizationToken> SignIn(Game game, string parent, CancellationToken token)
    {
        // A parent whose browser shows no page gives up.
        if (fixture.Services.Switches.Trouble == Trouble.Down) throw new BackendNetworkException("The page does not open.");
        var visitor = new Visitor { Name = parent };
        visitors.Add(visitor);
        game.Browser.Opener = visitor.Open;
        return await game.Services.Get<LoginPages>().Open(AuthenticationChoice.Login, token);
    }

    public void Break(FamilyTrouble trouble)
    {
        fixture.Mend();
        fixture.Services.Switches.ForgetsChildren = trouble == FamilyTrouble.NoChildren;
        (fixture.Services.Switches.Trouble, fixture.Services.Switches.Only) = trouble switch
        {
            FamilyTrouble.Down => (Trouble.Down, ""),
            FamilyTrouble.NoStorage => (Trouble.ServerError, "/family/v2/storage"),
            _ => (Trouble.None, ""),
        };
    }

    public void Dispose()
    {
        Break(FamilyTrouble.None);
        foreach (var visitor in visitors) visitor.Dispose();
        File.Delete(addresses);
    }
}
