using Pawnhollow.Family;
using Pawnhollow.LocalServices;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>A child that has played before its family had an account appears there once, with all its progress.</summary>
public sealed class LocalProfileUploadTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    private FaultInjection FaultInjection => fixture.Services.FaultInjection;

    /// <summary>The server is slow, so the child is already playing when the account receives it.</summary>
    [Fact]
    public void Child_who_plays_joins_account_once()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        FaultInjection.FaultMode = FaultMode.ConnectionDropped;
        device.Restart();
        device.PlayFirstSession(crowns: 4);
        fixture.ResetFaults();
        device.Game.Load(nameof(WhoPlays));
        device.Game.RunToEnd(() => device.Login.CreateStubUser());
        (FaultInjection.FaultMode, FaultInjection.PathFilter, FaultInjection.Delay, FaultInjection.Clock) = (FaultMode.Slow, "/family",
            TimeSpan.FromSeconds(10), device.TestTimeProvider);
        device.TestTimeProvider.FollowsGameTime = true;
        Task? joining = null;
        device.Game.RunOnMainThread(() =>
        {
            joining = device.Services.Get<LocalProfileUploader>().UploadAll();
            _ = device.Services.Get<FamilyNavigator>().Play(device.Children.Single().Id);
        });
        device.WaitUntil(() => joining!.IsCompleted && device.Scene != nameof(WhoPlays), "the account");
        Assert.Single(device.Children);
        device.SetFault(FaultMode.None, FaultInjection);
        device.Restart();
        device.WaitForScene("Title");
        Assert.Equal(device.Login.CurrentUserId, Assert.Single(device.Children).Account);
        Assert.Single(fixture.ChildrenOf(device.Login.CurrentUserId));
        Assert.Equal(4, device.Progress.Status.Crowns);
    }

    /// <summary>A list without the child arrives between the tap on its face and the start. The game of the sibling must not start.</summary>
    [Fact]
    public void Child_who_has_left_list_does_not_play_as_sibling()
    {
        using var device = new FamilyTestDevice();
        device.PlayFirstSession(crowns: 4);
        device.Game.Load(nameof(WhoPlays));
        device.Game.RunOnMainThread(() => _ = device.Services.Get<FamilyNavigator>().Play("tim"));
        device.Game.Wait(5);
        Assert.Equal(nameof(WhoPlays), device.Scene);
    }

    /// <summary>The account has the save already, but the profile does not belong to it yet.</summary>
    [Fact]
    public void Child_is_not_duplicated_after_interrupted_upload()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        FaultInjection.FaultMode = FaultMode.ConnectionDropped;
        device.Restart();
        device.PlayFirstSession(crowns: 4);
        var alone = device.Children.Single();
        device.Game.Load(nameof(WhoPlays));
        fixture.ResetFaults();
        device.Game.RunToEnd(() => device.Login.CreateStubUser());
        device.Game.RunToEnd(() => device.Services.Get<LocalProfileUploader>().UploadAll());
        Assert.NotEqual(alone.Id, alone.IdInAccount);
        device.Game.RunOnMainThread(() =>
        {
            alone.Forget<ProfileAccount>();
            device.Children.Update(alone);
        });
        device.Restart();
        device.WaitForScene("Title");
        Assert.Equal((alone.Id, 4), (Assert.Single(device.Children).Id, device.Progress.Status.Crowns));
        Assert.Single(fixture.ChildrenOf(device.Login.CurrentUserId));
    }
}
