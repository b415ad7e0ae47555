using Pawnhollow.Family;
using Pawnhollow.LocalServices;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Whatever the servers do, the game becomes playable after its start, and no progress is lost.</summary>
public sealed class LaunchTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    public static TheoryData<FaultMode> Troubles { get; } = new(Enum.GetValues<FaultMode>().Except([FaultMode.MissingItems]));

    private FaultInjection FaultInjection => fixture.Services.FaultInjection;

    [Theory]
    [MemberData(nameof(Troubles))]
    public void First_start_is_playable_despite_server_faults(FaultMode faultMode)
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.SetFault(faultMode, FaultInjection);
        device.Restart();
        device.WaitUntilLoaded();
        // Allow some time for a busy machine, but not for a second timeout.
        if (faultMode == FaultMode.Slow) Assert.InRange(device.Game.Game.Clock.RealTime, 10, 19);
        device.BeginToPlay();
        Assert.Equal(faultMode == FaultMode.None, device.Login.LoggedIn);
        device.Earn(4);
        device.SetFault(FaultMode.None, FaultInjection);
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
    public void Start_is_playable_when_single_service_is_unreachable(string step)
    {
        using var device = new FamilyTestDevice(fixture.Services);
        (FaultInjection.FaultMode, FaultInjection.PathFilter) = (FaultMode.ConnectionDropped, step);
        device.Restart();
        device.PlayFirstSession(crowns: 4);
        Assert.Equal(4, device.Progress.Status.Crowns);
        fixture.ResetFaults();
        device.Restart();
        device.WaitForScene("Title");
        Assert.Equal((device.Login.CurrentUserId, 4), (Assert.Single(device.Children).Account, device.Progress.Status.Crowns));
        Assert.Single(fixture.ChildrenOf(device.Login.CurrentUserId));
    }

    /// <summary>The account may have children, so the game asks it first. Without an indicator, the parent would take the button for broken.</summary>
    [Fact]
    public void Skipped_form_for_child_shows_wait_for_slow_account()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.WaitUntilLoaded();
        device.Game.Load("WhoPlays");
        device.Game.RunOnMainThread(() => _ = device.Services.Get<ParentsNavigator>().AddChild());
        device.PassGate();
        device.WaitFor("skip");
        FaultInjection.FaultMode = FaultMode.Slow;
        device.Tap("skip");
        var isShown = device.Services.Get<SpinnerView>().Visible;
        fixture.ResetFaults();
        Assert.True(isShown);
    }
}
