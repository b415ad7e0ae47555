using Pawnhollow.Family;
using Pawnhollow.LocalServices;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Whatever the servers do, the start ends in play, and nothing that a child has found is lost by it.</summary>
public sealed class LaunchTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    public static TheoryData<Trouble> Troubles { get; } = new(Enum.GetValues<Trouble>().Except([Trouble.Gaps]));

    private Switches Switches => fixture.Services.Switches;

    public void Dispose() => fixture.Mend();

    [Theory]
    [MemberData(nameof(Troubles))]
    public void TheFirstStartEndsInPlayAndTheNextOneHasAnAccount(Trouble trouble)
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.Meet(trouble, Switches);
        computer.Restart();
        computer.WaitForBloom();
        // A busy machine adds some time, but no request may begin to wait anew.
        if (trouble == Trouble.Slow) Assert.InRange(computer.Game.Game.Clock.RealTime, 10, 19);
        computer.BeginToPlay();
        Assert.Equal(trouble == Trouble.None, computer.Login.LoggedIn);
        computer.Earn(4);
        computer.Meet(Trouble.None, Switches);
        computer.Restart();
        computer.WaitForScene("Title");
        Assert.True(computer.Login.CurrentUserIsStubUser);
        var child = Assert.Single(computer.Children);
        Assert.Equal((computer.Login.CurrentUserId, 4), (child.Account, computer.Progress.Status.Crowns));
        Assert.Equal([child.Nickname], fixture.ChildrenOf(computer.Login.CurrentUserId));
        computer.Game.ExpectNoFailures();
    }

    [Theory]
    [InlineData("/token")]
    [InlineData("/data")]
    [InlineData("/families")]
    [InlineData("/family/")]
    public void WhereverTheNetworkGoesTheStartEndsInPlay(string step)
    {
        using var computer = new FamilyComputer(fixture.Services);
        (Switches.Trouble, Switches.Only) = (Trouble.Down, step);
        computer.Restart();
        computer.PlayADay(crowns: 4);
        Assert.Equal(4, computer.Progress.Status.Crowns);
        fixture.Mend();
        computer.Restart();
        computer.WaitForScene("Title");
        Assert.Equal((computer.Login.CurrentUserId, 4), (Assert.Single(computer.Children).Account, computer.Progress.Status.Crowns));
        Assert.Single(fixture.ChildrenOf(computer.Login.CurrentUserId));
    }
}
