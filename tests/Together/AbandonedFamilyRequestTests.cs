using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.LocalServices;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Changes by a parent succeed completely or change nothing, even if the service is slow and the parent does not wait.</summary>
[SlowTest]
public sealed class AbandonedFamilyRequestTests(ServicesFixture fixture) : AbandonedRequestTests(fixture)
{
    [Theory]
    [InlineData("add", false)]
    [InlineData("add", true)]
    [InlineData("delete", false)]
    [InlineData("delete", true)]
    [InlineData("rename", false)]
    [InlineData("rename", true)]
    [InlineData("give a face", false)]
    [InlineData("give a face", true)]
    public void Profile_matches_account_after_slow_or_abandoned_change(string what, bool isDone)
    {
        using var device = LogInParent();
        var (dialogs, child, abandonedRequestCheck) = (device.Services.Get<ProfileDialogs>(), device.Children.Last(),
            new AbandonedRequestCheck(FaultInjection, isDone));
        switch (what)
        {
            case "add":
                abandonedRequestCheck.ExpectInBackground(device.Game, () =>
                {
                    Ask(() => dialogs.Add("here"));
                    device.EnterNameAndAge(isDone ? "Tim" : "Tom");
                    device.Tap("turkey");
                }, Here, There);
                Assert.Equal(3, device.Children.Count);
                break;
            case "delete":
                abandonedRequestCheck.Expect(device.Game, () =>
                {
                    Ask(() => dialogs.Delete(child));
                    device.Tap("delete-profile");
                }, Here, There);
                break;
            case "rename":
                abandonedRequestCheck.ExpectInBackground(device.Game, () =>
                {
                    Ask(() => dialogs.Change(child));
                    device.Game.Game.Input.Type("Mila");
                    device.Tap("save");
                }, Here, There);
                Assert.Equal("Mila", child.Nickname);
                break;
            default:
                // The copy in the cloud still has the face of the other case.
                var face = isDone ? "panda" : "robot";
                abandonedRequestCheck.ExpectInBackground(device.Game,
                    () => device.Game.RunOnMainThread(() => device.Services.Get<FamilyProfileEditor>().SetAvatar(child, face)), Here, There);
                Assert.Equal(face, child.Family.EmoteId);
                break;
        }

        void Ask(Func<Task> question)
        {
            device.Game.RunOnMainThread(() => _ = question());
            device.Game.Wait(0.7);
        }

        IEnumerable<string> Here() => device.Children.Select(one => $"{one.Nickname} {one.Family.EmoteId}");
        IEnumerable<string> There() =>
            TestUserStore.Read(all => all.Children.Where(one => one.Parent == "parent-eva").Select(one => $"{one.Nickname} {one.Face}").ToArray());
    }

    /// <summary>
    /// After the parent stops waiting, the profile stays until the account has deleted it. If the account fails, nothing has changed, and the next adult is
    /// told.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Profile_stays_until_account_confirms_its_deletion(bool isBroken)
    {
        using var device = LogInParent();
        var child = device.Children.Last();
        device.Earn(child, 5);
        device.Game.RunToEnd(() => device.Services.Get<ISyncProfileManager>().TrySynchronize(child));
        var gate = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        (FaultInjection.RequestGate, FaultInjection.PathFilter) = (gate.Task, child.Id);
        device.Game.RunOnMainThread(() => _ = device.Services.Get<ProfileDialogs>().Delete(child));
        device.Tap("delete-profile");
        device.Game.Wait(5.6);
        device.Game.SavePicture("family-delete-waits");
        device.Tap("Pebblecap.Cancel");
        device.Game.Wait(0.5);
        Assert.NotNull(device.Children.Get(child.Id));
        if (isBroken) FaultInjection.FaultMode = FaultMode.ServerError;
        gate.SetResult();
        device.WaitUntil(() => device.Services.Get<Screens>().Notices.Has("late-delete", "parent-eva") == isBroken
            && (isBroken ? device.Game.Lines.Any(line => line.Message.StartsWith("The operation failed")) : device.Children.Get(child.Id) is null), "the end");
        FaultInjection.FaultMode = FaultMode.None;
        Assert.Equal(isBroken, TestUserStore.Read(all => all.Children.Exists(one => one.Id == child.Id)));
        if (isBroken) Assert.Equal(5, device.Services.Get<ProfileFiles>().Use(device.Children.Get(child.Id)!, file => file.Progress.Status.Crowns));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Abandoned_progress_reset_applies_to_all_devices_or_none(bool isDone)
    {
        using var device = LogInParent();
        using var other = LogInParent();
        var child = device.Children.Last();
        device.Earn(child, 5);
        Synchronize(device);
        new AbandonedRequestCheck(FaultInjection, isDone).Expect(device.Game, () =>
        {
            device.Game.RunOnMainThread(() => _ = device.Services.Get<ProfileDialogs>().ConfirmReset(child));
            device.Tap("reset-progress");
        }, () => [CrownsAt(device)], () =>
        {
            Synchronize(device);
            Synchronize(other);
            return [CrownsAt(other)];
            // Make new progress, because without an upload there is no late answer to test.
        }, prepare: () => device.Earn(child, 6));

        void Synchronize(FamilyTestDevice one) => one.Game.RunToEnd(() => one.Services.Get<ISyncProfileManager>().TrySynchronize(one.Children.Get(child.Id)!));
        string CrownsAt(FamilyTestDevice one) => one.Services.Get<ProfileFiles>().Use(one.Children.Get(child.Id)!, file => $"{file.Progress.Status.Crowns}");
    }

    /// <summary>
    /// The game synchronises when it resumes. If the cloud is slow, the player can cancel that, as with any other request.
    /// </summary>
    [Fact]
    public void Resumed_game_lets_player_cancel_slow_cloud_sync()
    {
        using var device = new FamilyTestDevice(Services);
        // Synchronise at once. The long timeout keeps the game from cancelling by itself.
        device.Game.RunOnMainThread(() => device.Services.Bind(new ProfileSyncStorageOnResumeSettings { InactivityTimeBeforeTrigger = -1, Timeout = 600 }));
        device.LogIn("Eva Lind");
        device.Game.RunOnMainThread(() => device.Children.Current = device.Children.First());
        device.Game.Load("BeachChapter");
        device.Game.Wait(1);
        new AbandonedRequestCheck(FaultInjection, isDone: false).Expect(device.Game, () =>
        {
            device.Game.RunOnMainThread(() => device.Game.Game.SetSuspended(true));
            device.Game.RunOnMainThread(() => device.Game.Game.SetSuspended(false));
        }, () => [], () => []);
    }
}
