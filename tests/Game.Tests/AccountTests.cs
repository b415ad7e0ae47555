using Pawnhollow.Backend;
using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>The address of a parent on its way to the service.</summary>
public sealed class AccountTests : IDisposable
{
    private readonly TestServer server = new();

    public void Dispose() => server.Dispose();

    [Fact]
    public void TheUserKeepsItsIdWithoutAnAddress()
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        var ids = new HashSet<string>();
        for (var start = 0; start < 2; start++)
        {
            using var game = new TestGame(folder, game => game.Services.Bind(new ServiceAddresses { Parents = server.Address }), AllContent.Install);
            ids.Add(game.Game.Services.Get<AccountManager>().CurrentAccount.Uuid);
        }
        Assert.Single(ids);
        Assert.Empty(server.Requests);
        Directory.Delete(folder, true);
    }

    [Fact]
    public void TheServiceHearsOfAParentOnceItHasAnAddress()
    {
        using var game = new TestGame(game => game.Services.Bind(new ServiceAddresses { Parents = server.Address }), AllContent.Install);
        var accounts = game.Game.Services.Get<AccountManager>();
        server.Answer = _ => (422, """{"errors":{"email":[{"message":"We know it already","code":"taken"}]}}""");
        Send("anna@example.com", false);
        Assert.Equal(("taken", false), (accounts.CurrentAccount.BackendErrors["email"].Single().Code, accounts.CurrentAccount.Registered));
        // A network that wants to be paid first says yes to everything.
        server.Answer = _ => (200, "Welcome to our hotel!");
        Send("anna@example.com", false);
        Assert.False(accounts.CurrentAccount.Registered);
        server.Answer = _ => (200, """{"data":{"uuid":"7"}}""");
        // Whoever changes his mind at once is not created twice.
        game.Play(() => All(accounts.Save("anna@example.org", true), accounts.Save("anna@example.com", false)));
        var uuid = accounts.CurrentAccount.Uuid;
        Assert.Equal(
        [
            $"action=create_user&uuid={uuid}&email=anna%40example.com&newsletter=false&locale=en",
            $"action=create_user&uuid={uuid}&email=anna%40example.com&newsletter=false&locale=en",
            $"action=create_user&uuid={uuid}&email=anna%40example.org&newsletter=true&locale=en",
            $"action=update_user&uuid={uuid}&email=anna%40example.com&newsletter=false&locale=en",
        ], server.Requests.Select(request => request.Text));

        void Send(string email, bool newsletter) => game.Play(() => accounts.Save(email, newsletter));
    }
}
