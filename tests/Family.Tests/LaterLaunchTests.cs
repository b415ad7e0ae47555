using Pawnhollow.LocalServices;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Later starts of a family with an account, under all server failures.</summary>
[SlowTest]
public sealed class LaterLaunchTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    public static MatrixTheoryData<FaultMode, bool> TroublesOfLaterStarts { get; } = new(Enum.GetValues<FaultMode>().Except([FaultMode.MissingItems]),
        [true, false]);

    private FaultInjection FaultInjection => fixture.Services.FaultInjection;

    [Theory]
    [MemberData(nameof(TroublesOfLaterStarts))]
    public void Restart_keeps_account_and_progress_despite_server_faults(FaultMode faultMode, bool hasRunOut)
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.BeginToPlay();
        device.Earn(5);
        var account = device.Login.CurrentUserId;
        if (hasRunOut) device.ExpireLogin();
        device.SetFault(faultMode, FaultInjection);
        device.Restart();
        device.WaitForScene("Title");
        Assert.Equal((account, 5), (device.Login.CurrentUserId, device.Progress.Status.Crowns));
        device.SetFault(FaultMode.None, FaultInjection);
        device.Restart();
        device.WaitForScene("Title");
        Assert.Equal((account, false, 5), (device.Login.CurrentUserId, device.Login.TokenExpired, device.Progress.Status.Crowns));
    }

    /// <summary>The server has deleted the account. Everything else must stay.</summary>
    [Fact]
    public void Rejected_anonymous_login_is_replaced_without_data_loss()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.BeginToPlay();
        device.Earn(6);
        var account = device.Login.CurrentUserId;
        fixture.Services.TestUserStore.Change(all => all.People.RemoveAll(person => person.Id == account));
        device.ExpireLogin();
        device.Restart();
        device.WaitForScene("Title");
        Assert.NotEqual(account, device.Login.CurrentUserId);
        Assert.True(device.Login.CurrentUserIsStubUser);
        Assert.Equal(6, device.Progress.Status.Crowns);
        Assert.Equal(device.Login.CurrentUserId, Assert.Single(device.Children).Account);
    }
}
