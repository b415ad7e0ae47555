using Pawnhollow.Backend;
using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>Sending a parent's email address to the service.</summary>
public sealed class AccountTests : IDisposable
{
    private readonly TestServer server = new();

    public void Dispose() => server.Dispose();

    [Fact]
    public void Account_without_email_keeps_its_id_and_sends_nothing()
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
    public void AccountManager_creates_account_once_and_then_updates_it()
    {
        using var game = new TestGame(game => game.Services.Bind(new ServiceAddresses { Parents = server.Address }), AllContent.Install);
        var accounts = game.Game.Services.Get<AccountManager>();
        server.Answer = _ => (422, """{"errors":{"email":[{"message":"We know it already","code":"taken"}]}}""");
        Send("anna@example.com", false);
        Assert.Equal(("taken", false), (accounts.CurrentAccount.BackendErrors["email"].Single().Code, accounts.CurrentAccount.Registered));
        // A captive portal answers every request with status 200 and its own page.
        server.Answer = _ => (200, "Welcome to our hotel!");
        Send("anna@example.com", false);
        Assert.False(accounts.CurrentAccount.Registered);
        server.Answer = _ => (200, """{"data":{"uuid":"7"}}""");
        // A second change during the first request must not create the account twice.
        game.RunToEnd(() => All(accounts.Save("anna@example.org", true), accounts.Save("anna@example.com", false)));
        var uuid = accounts.CurrentAccount.Uuid;
        Assert.Equal(
        [
            $"action=create_user&uuid={uuid}&email=anna%40example.com&newsletter=false&locale=en",
            $"action=create_user&uuid={uuid}&email=anna%40example.com&newsletter=false&locale=en",
            $"action=create_user&uuid={uuid}&email=anna%40example.org&newsletter=true&locale=en",
            $"action=update_user&uuid={uuid}&email=anna%40example.com&newsletter=false&locale=en",
        ], server.Requests.Select(request => request.Text));

        void Send(string email, bool newsletter) => game.RunToEnd(() => accounts.Save(email, newsletter));
    }

    [Fact]
    public void Empty_address_deletes_stored_one_and_ends_newsletter()
    {
        using var game = new TestGame(game => game.Services.Bind(new ServiceAddresses { Parents = server.Address }), AllContent.Install);
        var accounts = game.Game.Services.Get<AccountManager>();
        game.RunToEnd(() => accounts.Save("", true));
        Assert.Empty(server.Requests);
        game.RunToEnd(() => accounts.Save("anna@example.com", true));
        game.Load(nameof(Title));
        game.Add(new Canvas("Parents", 40) { new AccountPage().Fill() });
        game.Wait(0.5);
        game.Game.Scenes.All<TextField>().Single().Value = "";
        game.Tap("save");
        game.WaitForExternal(() => server.Requests.Count == 2, what: "the end of the newsletter");
        Assert.Equal(("", false), (accounts.CurrentAccount.Email, accounts.CurrentAccount.Newsletter));
        Assert.EndsWith($"uuid={accounts.CurrentAccount.Uuid}&newsletter=false&locale=en", server.Requests.Last().Text);
        game.Wait(0.5);
        Assert.False(game.Game.Scenes.All<TextField>().Single().IsInvalid);
    }

    /// <summary>
    /// If the service has lost the account, the game creates it again, so that a cancelled newsletter still gets through.
    /// </summary>
    [Fact]
    public void Account_lost_by_service_is_created_again()
    {
        using var game = new TestGame(game => game.Services.Bind(new ServiceAddresses { Parents = server.Address }), AllContent.Install);
        var accounts = game.Game.Services.Get<AccountManager>();
        server.Answer = _ => (200, """{"data":{"uuid":"7"}}""");
        game.RunToEnd(() => accounts.Save("anna@example.com", true));
        server.Answer = request => request.Text.Contains("update_user", StringComparison.Ordinal)
            ? (400, """{"errors":{"uuid":[{"message":"Nobody is known by it","code":"unknown"}]}}""")
            : (200, """{"data":{"uuid":"7"}}""");
        game.RunToEnd(() => accounts.Save("anna@example.com", false));
        Assert.False(accounts.IsRefused);
        Assert.EndsWith("&newsletter=false&locale=en", server.Requests.Last().Text);
    }

    /// <summary>The service has created the account, but its answer was lost. A cancelled newsletter must still get through.</summary>
    [Fact]
    public void Account_known_to_service_is_updated_instead_of_created()
    {
        using var game = new TestGame(game => game.Services.Bind(new ServiceAddresses { Parents = server.Address }), AllContent.Install);
        var accounts = game.Game.Services.Get<AccountManager>();
        server.Answer = _ => (502, "");
        game.RunToEnd(() => accounts.Save("anna@example.com", true));
        server.Answer = request => request.Text.Contains("create_user", StringComparison.Ordinal)
            ? (422, """{"errors":{"uuid":[{"message":"We know it already","code":"taken"}]}}""")
            : (200, """{"data":{"uuid":"7"}}""");
        game.RunToEnd(() => accounts.Save("anna@example.com", false));
        Assert.False(accounts.IsRefused);
        Assert.EndsWith("&newsletter=false&locale=en", server.Requests.Last().Text);
        Assert.True(accounts.CurrentAccount.Registered);
    }

    /// <summary>A refused address gets no check mark, and the error is shown again when the parent reopens the page.</summary>
    [Fact]
    public void AccountPage_marks_refused_email_also_when_reopened()
    {
        using var game = new TestGame(game => game.Services.Bind(new ServiceAddresses { Parents = server.Address }), AllContent.Install);
        server.Answer = _ => (422, """{"errors":{"email":[{"message":"There is no such address","code":"invalid"}]}}""");
        game.Load(nameof(Title));
        for (var look = 0; look < 2; look++)
        {
            var page = new Canvas("Parents", 40) { new AccountPage().Fill() };
            game.Add(page);
            game.Wait(0.5);
            if (look == 0)
            {
                game.Tap("email");
                game.Game.Input.Type("anna@example.com");
                game.Tap("save");
                game.WaitForExternal(() => game.Game.Services.Get<AccountManager>().IsRefused, what: "an answer");
                game.Wait(1.5);
                game.SavePicture("parents-refused");
            }
            Assert.Contains(game.Game.Scenes.All<TextField>(), field => field.IsInvalid);
            game.RunOnMainThread(() => page.GameObject.Destroy());
        }
    }

    /// <summary>A parent cancels the newsletter while the service is not available. The next start must send the cancellation again.</summary>
    [Theory]
    [InlineData(500)]
    [InlineData(503)]
    [InlineData(429)]
    public void Account_change_is_sent_again_at_start_after_server_error(int status)
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        for (var start = 0; start < 2; start++)
        {
            server.Answer = _ => start == 0
                ? (status, """{"errors":{"server":[{"message":"Out of order","code":"broken"}]}}""")
                : (200, """{"data":{"uuid":"7"}}""");
            using var game = new TestGame(folder, game => game.Services.Bind(new ServiceAddresses { Parents = server.Address }), AllContent.Install);
            if (start == 0) game.RunToEnd(() => game.Game.Services.Get<AccountManager>().Save("anna@example.com", false));
            else game.WaitForExternal(() => game.Game.Services.Get<AccountManager>().CurrentAccount.Registered, what: "an answer");
        }
        Assert.EndsWith("&email=anna%40example.com&newsletter=false&locale=en", server.Requests.Last().Text);
        Assert.Equal(2, server.Requests.Count);
        Directory.Delete(folder, true);
    }

    /// <summary>The forms of the tester mode do not change the account of the device.</summary>
    [Fact]
    public void TesterMode_forms_show_answer_of_service()
    {
        using var game = new TestGame(null, ["--tester"],
            [game => game.Services.Bind(new ServiceAddresses { Parents = server.Address }), AllContent.Install, TesterMode.Install]);
        game.Load(nameof(Title));
        game.Tap("testers");
        game.Wait(0.5);
        game.Tap("Parents");
        game.Wait(0.3);
        game.Tap("child");
        game.Game.Input.Type("Mia");
        server.Answer = _ => (200, """{"data":{"request_uuid":"42"}}""");
        Expect("certificate", "The certificate is made under 42.");
        Assert.EndsWith("&name=Mia", server.Requests.Single().Text);
        server.Answer = _ => (422, """{"errors":{"email":[{"message":"We know it already","code":"taken"}]}}""");
        Expect("create account", "email: [taken] We know it already");
        game.SavePicture("tester-parents");
        Assert.StartsWith("action=create_user&uuid=", server.Requests.Last().Text);
        game.Tap("write and read");
        Assert.Contains(game.Game.Scenes.All<Label>(), label => label.Text.StartsWith("The same again"));
        Assert.False(game.Game.Services.Get<AccountManager>().CurrentAccount.Registered);

        void Expect(string button, string words)
        {
            game.Tap(button);
            game.WaitForExternal(() => game.Game.Scenes.All<Label>().Any(label => label.Text == words), what: words);
        }
    }
}
