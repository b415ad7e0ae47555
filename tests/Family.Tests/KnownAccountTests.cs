using Pawnhollow.Family;
using Pawnhollow.LocalServices;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>An account that another game of this computer knows comes in at a start, and takes nothing away.</summary>
[TakesLong]
public sealed class KnownAccountTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    private Switches Switches => fixture.Services.Switches;

    public void Dispose() => fixture.Mend();

    /// <summary>Another game has left an account on this computer, with a name or without one.</summary>
    [Theory]
    [MemberData(nameof(LaunchTests.Troubles), MemberType = typeof(LaunchTests))]
    public void AnAccountOfAnotherGameComesInWheneverItCan(Trouble trouble)
    {
        foreach (var hasName in new[] { true, false })
        {
            using var other = new FamilyComputer(fixture.Services);
            if (hasName) other.LogIn("Eva Lind");
            else other.WaitForBloom();
            var account = other.Login.CurrentUserId;

            using var computer = new FamilyComputer(fixture.Services);
            computer.Meet(trouble, Switches);
            computer.Accounts = other.Accounts;
            computer.Restart();
            if (hasName) computer.Tap("account-found-use");
            if (trouble != Trouble.None)
            {
                // While the family still looks it is told, and may try again.
                if (hasName && !computer.IsInHurry)
                {
                    computer.Tap("retry");
                    computer.Tap("cancel");
                }
                computer.BeginToPlay();
                computer.Earn(3);
                Assert.False(computer.Login.LoggedIn);
                computer.Meet(Trouble.None, Switches);
                computer.Restart();
                if (hasName) computer.Tap("account-found-use");
            }
            computer.Await(() => computer.Login.CurrentUserId == account, "the account");
            // Whoever has played alone meanwhile is among the children of the account.
            if (trouble != Trouble.None) computer.Await(() => fixture.ChildrenOf(account).Contains("Little Star"), "Little Star");
            fixture.Services.Town.Change(all => all.Children.RemoveAll(child => child.Nickname == "Little Star"));
        }
    }

    /// <summary>Both games had the same account without a name, and the server knows nothing of it any more.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("account-found-next")]
    [InlineData("account-found-use")]
    public void WhatAChildHasNotSentStaysWhenAParentLogsInInAnotherGame(string answer)
    {
        using var one = new FamilyComputer(fixture.Services);
        one.PlayADay(crowns: 2);
        using var two = new FamilyComputer(fixture.Services, one.Accounts);
        two.WaitForScene("Title");
        Switches.Trouble = Trouble.Down;
        two.Earn(9);
        two.Restart();
        two.WaitForScene("Title");
        fixture.Mend();
        one.Visitor.Name = "Eva Lind";
        one.Tap("parents");
        one.PassGate();
        one.Tap("login");
        one.WaitForScene("WhoPlays");
        if (answer.Length == 0)
        {
            one.Tap("log out");
            one.Tap("logout");
            one.WaitFor("not-now");
        }
        two.Restart();
        if (answer.Length > 0) two.Tap(answer);
        two.WaitForScene("Title", "IslandsOverview");
        Assert.Contains((two.Login.CurrentUserId, 9),
            two.Children.Select(child => (child.Account, two.Services.Get<ProfileFiles>().Use(child, file => file.Progress.Status.Crowns))));
    }
}
