/*
 * Plays whole visits of a family to the login server, by tapping through the scenes of a
 * `FamilyComputer`. One test turns the progress of a player without an account into a real
 * account, the other lets two games on one computer share an account. The server comes from a
 * fixture that the tests of the class share, so its switches carry over from one test to the next.
 * Each `Tap` needs its scene or button to be there, which is why `WaitFor` and `WaitForScene` come
 * first.
 */
using Pawnhollow.LocalServices;
using Pawnhollow.Shell;

namespace Pawnhollow.Tests;

/// <summary>A parent and an account, on the real login server, by taps.</summary>
public sealed class AccountTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    /// <summary>
    /// Two computers given this same folder behave like two games on one machine: the second finds
    /// the account of the first.
    /// </summary>
    private readonly string accounts = Directory.CreateTempSubdirectory("pawnhollow-").FullName;

    public void Dispose()
    {
        // Other tests use the same server, so the trouble has to end even if a test stopped before
        // switching it off.
        fixture.Services.Switches.Trouble = Trouble.None;
        Directory.Delete(accounts, true);
    }

    /// <summary>
    /// The existing account already has two children, and the child without a name joins them as
    /// `Little Star`. In the new account it is the only one.
    /// </summary>
    [Theory]
    [InlineData("login", "Eva Lind", new[] { "Nora", "Emil", "Little Star" })]
    [InlineData("new-account", "Anna Home", new[] { "Little Star" })]
    public void AWeekWithoutANameComesAlongIntoARealAccount(string way, string parent, string[] names)
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.BeginToPlay();
        computer.Earn(7);
        // Kept to check that this user stays after a failed login and is gone from the server
        // after a successful one.
        var nameless = computer.Login.CurrentUserId;
        computer.Restart();
        computer.WaitForScene("Title");
        computer.Tap("parents");
        computer.WaitFor("forget");
        computer.Game.Save("family-8-gate");
        computer.PassGate();
        computer.WaitFor(way);
        computer.Game.Wait(1);
        computer.Game.Save("family-17-login");

        // Nothing has changed as long as the new account is not completely there.
        fixture.Services.Switches.Only = "migrate";
        fixture.Services.Switches.Trouble = Trouble.ServerError;
        computer.Visitor.Name = parent;
        computer.Tap(way);
        computer.WaitFor("retry");
        Assert.Equal(nameless, computer.Login.CurrentUserId);
        computer.Game.Save("family-login-failed");
        fixture.Services.Switches.Trouble = Trouble.None;
        fixture.Services.Switches.Only = "";
        // `retry` only leads back to the choice, so the way has to be tapped again.
        computer.Tap("retry");
        computer.Tap(way);
        computer.WaitForScene("WhoPlays");
        computer.Game.Wait(1);
        computer.Game.Save($"family-3-who-plays-{names.Length}");
        // The user name is the name of the parent in small letters with dots: `Eva Lind` becomes
        // `eva.lind`.
        Assert.Equal((false, parent.ToLowerInvariant().Replace(' ', '.')), (computer.Login.CurrentUserIsStubUser, computer.Login.CurrentUser!.UserName));
        // Both sides are sorted, so the order in which the children arrive does not matter.
        Assert.Equal(names.Order(), computer.Children.Select(child => child.Nickname).Order());
        var star = computer.Children.Single(child => child.Nickname == "Little Star");
        computer.Tap($"child {star.Id}");
        computer.WaitForScene("Title");
        // The 7 crowns earned without an account now belong to this child.
        Assert.Equal(7, computer.Progress.Status.Crowns);
        Assert.Null(fixture.Services.Town.Find(nameless));
    }

    [Fact]
    public void TwoGamesOfOneComputerShareAnAccountAndEachIsLeftAlone()
    {
        using var one = new FamilyComputer(fixture.Services, accounts);
        one.WaitForBloom();
        one.Visitor.Name = "Eva Lind";
        one.Tap("login");
        one.PassGate();
        one.Tap("login");
        one.WaitForScene("WhoPlays");
        // Started only after the first game has logged in, so there is an account to offer. It can
        // be used without the gate or a new login.
        using var other = new FamilyComputer(fixture.Services, accounts);
        other.WaitFor("account-found-use");
        other.Game.Wait(1);
        other.Game.Save("family-20-account-found");
        other.Tap("account-found-use");
        other.WaitForScene("WhoPlays");
        Assert.Equal("parent-eva", other.Login.CurrentUserId);

        var nora = one.Children.First();
        one.Tap($"child {nora.Id}");
        one.WaitForScene("Title");
        one.Tap("parents");
        one.PassGate();
        one.Tap("log out");
        one.WaitFor("logout");
        one.Game.Wait(1);
        one.Game.Save("family-11-log-out");
        one.Tap("logout");
        one.WaitForScene("FamilyIntro");
        one.WaitForBloom();
        Assert.Empty(one.Children);
        Assert.True(one.Login.CurrentUserIsStubUser);
        // The restart makes the second game find its account again, which must still work after
        // the first has logged out.
        other.Restart();
        other.WaitForScene("WhoPlays");
        Assert.Equal("parent-eva", other.Login.CurrentUserId);
        Assert.Contains(other.Children, child => child.Nickname == "Nora");
    }
}
