/*
 * Plays the login scene by taps, with a Visitor answering in place of the browser. Start builds
 * each game from the path of an address file: two tests write that file from the running services,
 * and the third names one that does not exist, which leaves the school in memory to answer. Join
 * and Close drive the dialogs, and IsQuiet tells when none is open. The fixture is shared between
 * the tests, so a switch changed there must be set back.
 */
using Pawnhollow.Account;
using Pawnhollow.Backend;
using Pawnhollow.Content;
using Pawnhollow.LocalServices;

namespace Pawnhollow.Tests;

/// <summary>What somebody sees who signs in, tap by tap, while the services come and go.</summary>
public sealed class LoginSceneTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    [Fact]
    public async Task APupilSignsInAndJoinsAClassWhateverTheServicesDoAndIsKnownTomorrow()
    {
        var file = Path.GetTempFileName();
        fixture.Services.Addresses.Write(file);
        var folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
        using var visitor = new Visitor();
        // The first game must end before the next one starts on the same folder, because only what
        // it has saved there can tell tomorrow's game who is signed in.
        using (var game = Start(file, visitor, folder)) await SignInAndJoin(game, visitor);
        // Without services nobody can sign in again, so Leo's name has to come from the folder,
        // and logging out has to work offline too.
        await fixture.Without(() =>
        {
            using var tomorrow = Start(file, visitor, folder);
            Assert.Equal("Leo", tomorrow.Game.Scenes.Active!.Services.Get<ILoginAccessController>().CurrentUser!.UserName);
            tomorrow.Tap("log out");
            tomorrow.UntilOutside(() => tomorrow.Game.Input.Find("Student") is not null);
        });
        Directory.Delete(folder, true);
        File.Delete(file);
    }

    private async Task SignInAndJoin(TestGame game, Visitor visitor)
    {
        game.Save("login-1-who");
        await fixture.Without(() =>
        {
            game.Tap("Student");
            Close(game, "login-2-no-connection");
        });

        game.Tap("Student");
        // The visitor has no name yet, so the page stays at its question and the login keeps
        // waiting until it is cancelled.
        game.UntilOutside(() => visitor.Page.Contains("Who are you?"));
        game.Wait(1);
        game.Save("login-3-waiting");
        game.Tap("Pebblecap.Login.LoggingIn.Cancel");
        game.UntilOutside(() => IsQuiet(game));

        visitor.Name = "Leo";
        game.Tap("Student");
        game.UntilOutside(() => game.Game.Input.Find("join") is not null && IsQuiet(game));
        game.Save("login-4-welcome");

        Join(game, "NOPE");
        Close(game, "login-5-wrong-code");
        // The valid code first meets a server error and is then entered again, so a failed attempt
        // must not keep Leo from joining.
        fixture.Services.Switches.Trouble = Trouble.ServerError;
        Join(game, "CRAB1");
        Close(game, "login-6-trouble");
        fixture.Services.Switches.Trouble = Trouble.None;
        Join(game, "CRAB1");
        game.UntilOutside(() => game.Game.Scenes.Active!.All<Label>().Any(label => label.Text == "1 A: CRAB1"));
        game.Save("login-7-class");
        game.ExpectNoFailures();
    }

    /// <summary>Such as when a teacher has changed the password elsewhere.</summary>
    [Fact]
    public void WhoseLoginIsWorthNothingAnyMoreIsAskedToSignInAgain()
    {
        var file = Path.GetTempFileName();
        fixture.Services.Addresses.Write(file);
        using var visitor = new Visitor { Name = "Ben Holm" };
        using var game = Start(file, visitor, null);
        game.Tap("Teacher");
        game.UntilOutside(() => game.Game.Input.Find("refresh") is not null && IsQuiet(game));
        var services = game.Game.Scenes.Active!.Services;
        // Revokes the token directly at the service, so the scene learns of it only when it uses
        // the token for the refresh.
        game.Play(() => services.Get<IOAuthManager>().RevokeToken(services.Get<LoginAccessController>().AuthorizationToken!));
        game.Tap("refresh");
        game.UntilOutside(() => game.Game.Input.Find("Teacher") is not null);
        // The saved login must be gone as well, or the next start could find it again.
        Assert.Empty(Directory.GetFiles(Path.Combine(game.Folder, "secrets")));
        File.Delete(file);
    }

    [Fact]
    public void WithoutServicesASchoolInMemoryStandsIn()
    {
        using var visitor = new Visitor();
        using var game = Start(Path.Combine(Path.GetTempPath(), "no such file"), visitor, null);
        game.Tap("Teacher");
        game.Until(() => game.Game.Input.Find("join") is not null && IsQuiet(game));
        Assert.Equal("Ada Berg", game.Game.Scenes.Active!.Services.Get<ILoginAccessController>().CurrentUser!.UserName);
        // An empty page shows that the login has not gone through the browser.
        Assert.Equal("", visitor.Page);
    }

    private static TestGame Start(string addresses, Visitor visitor, string? folder)
    {
        var game = new TestGame(folder, game => new BackendInstaller(addresses).Install(game.Services), AllContent.Install, School.Install);
        // Must be set before the first tap on a login button, since that may open the browser.
        game.Game.Browser.Opener = visitor.Open;
        game.Load("Login");
        game.Wait(0.5);
        return game;
    }

    private static bool IsQuiet(TestGame game) => game.Game.Scenes.Active!.Services.Get<Framework.Screens>().Open.Count == 0;

    private static void Join(TestGame game, string code)
    {
        game.Tap("join");
        game.Until(() => game.Game.Input.Find("answer") is not null);
        game.Wait(0.6);
        game.Game.Input.Type(code);
        game.Step();
        game.Tap("Pebblecap.Ok");
        game.Wait(0.5);
    }

    /// <summary>Waits for the message, keeps a picture of it and closes it.</summary>
    private static void Close(TestGame game, string picture)
    {
        game.UntilOutside(() => game.Game.Input.Find("Pebblecap.Ok") is not null);
        game.Wait(0.6);
        game.Save(picture);
        game.Tap("Pebblecap.Ok");
        game.Until(() => IsQuiet(game));
        // A second touch of the same place that comes too quickly would not count.
        game.Wait(0.4);
    }
}
