using Pawnhollow.Family;
using Pawnhollow.LocalServices;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Whatever the servers do, the game becomes playable after its start, and no progress is lost.</summary>
public sealed class LaunchTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    public static TheoryData<FaultMode> Troubles { get; } = new(Enum.GetValues<FaultMode>().Except([FaultMode.MissingItems]));

    private FaultInjection FaultInjection => fixture.Services.FaultInjection;

    public void Dispose() => fixture.ResetFaults();

    [Theory]
    [MemberData(nameof(Troubles))]
    public void TheFirstStartEndsInPlayAndTheNextOneHasAnAccount(FaultMode faultMode)
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.Meet(faultMode, FaultInjection);
        device.Restart();
        device.WaitForBloom();
        // Allow some time for a busy machine, but not for a second timeout.
        if (faultMode == FaultMode.Slow) Assert.InRange(device.Game.Game.Clock.RealTime, 10, 19);
        device.BeginToPlay();
        Assert.Equal(faultMode == FaultMode.None, device.Login.LoggedIn);
        device.Earn(4);
        device.Meet(FaultMode.None, FaultInjection);
        device.Restart();
        device.WaitForScene("Title");
        Assert.True(device.Login.CurrentUserIsStubUser);
        var child = Assert.Single(device.Children);
        Assert.Equal((device.Login.CurrentUserId, 4), (child.Account, device.Progress.Status.Crowns));
        Assert.Equal([child.Nickname], fixture.ChildrenOf(device.Login.CurrentUserId));
        device.Game.ExpectNoFailures();
    }

    [Theory]
    [InlineData("/token")]
    [InlineData("/data")]
    [InlineData("/families")]
    [InlineData("/family/")]
    public void WhereverTheNetworkGoesTheStartEndsInPlay(string step)
    {
        using var device = new FamilyTestDevice(fixture.Services);
        (FaultInjection.FaultMode, FaultInjection.Only) = (FaultMode.ConnectionDropped, step);
        device.Restart();
        device.PlayADay(crowns: 4);
        Assert.Equal(4, device.Progress.Status.Crowns);
        fixture.ResetFaults();
        device.Restart();
        device.WaitForScene("Title");
        Assert.Equal((device.Login.CurrentUserId, 4), (Assert.Single(device.Children).Account, device.Progress.Status.Crowns));
        Assert.Single(fixture.ChildrenOf(device.Login.CurrentUserId));
    }
}
