using Pawnhollow.LocalServices;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>At its start, the game takes over an account from another game on this computer, without losing any progress.</summary>
[SlowTest]
public sealed class SharedAccountTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    private FaultInjection FaultInjection => fixture.Services.FaultInjection;

    /// <summary>Another game has stored an account on this computer, with a name or anonymous.</summary>
    [Theory]
    [MemberData(nameof(LaunchTests.Troubles), MemberType = typeof(LaunchTests))]
    public void Account_of_other_game_is_used_despite_server_faults(FaultMode faultMode)
    {
        foreach (var hasName in new[] { true, false })
        {
            using var other = new FamilyTestDevice(fixture.Services);
            if (hasName) other.LogIn("Eva Lind");
            else other.WaitUntilLoaded();
            var account = other.Login.CurrentUserId;

            using var device = new FamilyTestDevice(fixture.Services);
            device.SetFault(faultMode, FaultInjection);
            device.Accounts = other.Accounts;
            device.Restart();
            if (hasName) device.Tap("AccountFound.Use");
            if (faultMode != FaultMode.None)
            {
                // If the family still waits, the failure is reported, with a button to try again.
                if (hasName && !device.HasPlayerTimeouts)
                {
                    device.Tap("retry");
                    device.Tap("cancel");
                }
                device.BeginToPlay();
                device.Earn(3);
                Assert.False(device.Login.LoggedIn);
                device.SetFault(FaultMode.None, FaultInjection);
                device.Restart();
                if (hasName)
                {
                    device.Tap("AccountFound.Use");
                    device.PassGate();
                    device.ChooseChildren();
                }
            }
            device.WaitUntil(() => device.Login.CurrentUserId == account, "the account");
            // A child that has played without an account meanwhile is added to this one.
            if (faultMode != FaultMode.None) device.WaitUntil(() => fixture.ChildrenOf(account).Contains("Little Star"), "Little Star");
            fixture.Services.TestUserStore.Change(all => all.Children.RemoveAll(child => child.Nickname == "Little Star"));
        }
    }

    /// <summary>
    /// Both games use one anonymous account. A parent logs in in the first game before the second one has uploaded its progress.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("AccountFound.Next")]
    [InlineData("AccountFound.Use")]
    public void Unsent_progress_survives_login_in_other_game(string answer)
    {
        // Otherwise the account has the same child already, and the parent is told.
        fixture.Services.TestUserStore.Change(all => all.Children.RemoveAll(child => child.Nickname == "Little Star"));
        using var one = new FamilyTestDevice(fixture.Services);
        one.PlayFirstSession(crowns: 2);
        using var two = new FamilyTestDevice(fixture.Services, one.Accounts);
        two.WaitForScene("Title");
        FaultInjection.FaultMode = FaultMode.ConnectionDropped;
        two.Earn(9);
        two.Restart();
        two.WaitForScene("Title");
        fixture.ResetFaults();
        one.BrowserDriver.Name = "Eva Lind";
        one.Tap("parents");
        one.PassGate();
        one.Tap("login");
        one.ChooseChildren();
        one.WaitForScene("WhoPlays");
        if (answer.Length == 0)
        {
            one.Tap("log out");
            one.PassGate();
            one.Tap("logout");
            one.WaitFor("Common.NotNow");
        }
        two.Restart();
        if (answer.Length > 0) two.Tap(answer);
        if (answer == "AccountFound.Use")
        {
            two.PassGate();
            two.ChooseChildren();
        }
        two.WaitForScene("Title", "IslandsOverview");
        Assert.Equal(answer == "AccountFound.Use", two.Login.HasNamedAccount);
        Assert.Contains((two.Login.CurrentUserId, 9),
            two.Children.Select(child => (child.Account, two.Services.Get<ProfileFiles>().Use(child, file => file.Progress.Status.Crowns))));
    }
}
