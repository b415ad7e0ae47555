using System.Net;
using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Which profiles are on a device, and what may remove them.</summary>
public sealed class SyncProfileManagerTests : IDisposable
{
    private readonly InMemoryCloudFamily home = new();
    private readonly SyncTestDevice syncTestDevice;

    public SyncProfileManagerTests()
    {
        syncTestDevice = home.Open("one");
        home.Play(syncTestDevice, "nora", coins: 4);
    }

    private TestGame Game => home.Game;

    private byte[]? File => syncTestDevice.Folder.Read(StorageUtility.GetProfileSavePath("nora"));

    private bool IsHere => syncTestDevice.Profiles.Get("nora") is not null;

    public void Dispose() => home.Dispose();

    [Fact]
    public void Unreachable_server_removes_no_profile()
    {
        home.Children.IsDown = true;
        Assert.ThrowsAny<Exception>(() => Game.RunToEnd(() => syncTestDevice.Sync.Synchronize()));
        (home.Children.IsDown, home.Network.NetworkError) = (false, true);
        Assert.Throws<ProfileSynchronizationException>(() => Game.RunToEnd(() => syncTestDevice.Sync.Synchronize()));
        Assert.Throws<ProfileSynchronizationException>(() => Game.RunToEnd(() => syncTestDevice.Sync.SynchronizedRemove([syncTestDevice.Profiles.Get("nora")!])));
        Assert.True(IsHere && File is not null);
        Game.RunToEnd(() => syncTestDevice.Sync.Synchronize(catchException: (_, _) => true));
    }

    /// <summary>
    /// The account's list of profiles may be wrong, and then the storage does not know the child either. The profile is hidden, but its
    /// save is kept until the list is right again.
    /// </summary>
    [Theory]
    [InlineData(HttpStatusCode.OK)]
    [InlineData(HttpStatusCode.Forbidden)]
    [InlineData(HttpStatusCode.NotFound)]
    [InlineData(HttpStatusCode.BadGateway)]
    public void Profile_missing_in_list_is_archived_and_restored(HttpStatusCode storage)
    {
        Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        syncTestDevice.Profiles.Get("nora")!.Keep(new ProfileEditTime { LastModified = "yesterday" });
        home.Children.MissingId = "nora";
        home.Network.HttpStatusCode = storage;
        Game.RunToEnd(() => syncTestDevice.Sync.Synchronize(catchException: (_, _) => true));
        Assert.Equal((false, true), (IsHere, File is not null));
        syncTestDevice.Storages.PersistChanges();
        Assert.True(syncTestDevice.Folder.Flush());
        syncTestDevice.Kill();
        (home.Children.MissingId, home.Network.HttpStatusCode) = ("", HttpStatusCode.OK);
        Game.Wait(0.1);
        Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        Assert.Equal(4, syncTestDevice.Read("nora")?.Progression.Coins);
        Assert.Equal("yesterday", syncTestDevice.Profiles.Get("nora")!.Find<ProfileEditTime>()?.LastModified);
    }

    /// <summary>An archived save is deleted only if its account, asked again after thirty days, still lacks the child.</summary>
    /// <param name="isUnnamed">Whether the account's list lacks the child.</param>
    /// <param name="isKept">Whether the save still exists at the end.</param>
    /// <param name="days">Days before each new request to the account.</param>
    [Theory]
    [InlineData(true, true, 7, 22)]
    [InlineData(true, false, 7, 23)]
    [InlineData(false, true, 7, 23)]
    public void Archived_save_is_deleted_when_account_still_lacks_child(bool isUnnamed, bool isKept, params int[] days)
    {
        Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        if (isUnnamed) home.Children.MissingId = "nora";
        else syncTestDevice.Archive.Archive(syncTestDevice.Profiles.Get("nora")!);
        if (isUnnamed) Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        foreach (var some in days)
        {
            Game.TestTimeProvider.Advance(TimeSpan.FromDays(some));
            Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        }
        Assert.Equal((!isUnnamed, isKept), (IsHere, File is not null));
    }

    /// <summary>The missing child may be one of the entries that could not be read.</summary>
    [Fact]
    public void Incomplete_list_removes_no_profile()
    {
        (home.Children.MissingId, home.Children.HasInvalidEntry) = ("nora", true);
        Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        Assert.True(IsHere);
        syncTestDevice.Archive.Archive(syncTestDevice.Profiles.Get("nora")!);
        for (var week = 0; week < 6; week++)
        {
            Game.TestTimeProvider.Advance(TimeSpan.FromDays(7));
            Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        }
        Assert.NotNull(File);
    }

    /// <summary>
    /// The child's own account is not logged in, so it can neither delete the child nor confirm that it has the whole save.
    /// </summary>
    [Fact]
    public void Profile_of_other_account_is_removed_but_save_is_kept()
    {
        home.Children.Account = "grandmother";
        Assert.Throws<LoginAccessException>(() => Game.RunToEnd(() => syncTestDevice.Sync.SynchronizedDelete(syncTestDevice.Profiles.Get("nora")!)));
        Assert.True(IsHere);
        home.IsSignedIn = false;
        Game.RunToEnd(() => syncTestDevice.Sync.SynchronizedRemove([syncTestDevice.Profiles.Get("nora")!]));
        Assert.Equal((false, true), (IsHere, File is not null));
        syncTestDevice.Archive.Restore("eva");
        Assert.True(IsHere);
    }

    /// <summary>The parent waits for the failure, or the next adult is told.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Profile_stays_until_server_confirms_deletion(bool isAwaited)
    {
        home.Children.DeletionError = new WebRequestException(WebFailure.Connection, 0, "No.");
        var nora = syncTestDevice.Profiles.Get("nora")!;
        if (isAwaited) Assert.Throws<WebRequestException>(() => Game.RunToEnd(() => syncTestDevice.Sync.SynchronizedDelete(nora)));
        else
        {
            Game.RunOnMainThread(() => syncTestDevice.Screens.Begin(operation => syncTestDevice.Sync.SynchronizedDelete(nora, operation)).StopWaiting());
            Game.Wait(0.5);
        }
        Assert.True(IsHere && File is not null);
        Assert.Equal(!isAwaited, syncTestDevice.Screens.Notices.Has("late-delete", "eva"));
        home.Children.DeletionError = null;
        Game.RunToEnd(() => syncTestDevice.Sync.SynchronizedDelete(nora));
        Assert.Equal((false, null), (IsHere, File));
        Assert.DoesNotContain(Game.RunToEnd(() => home.Children.GetProfiles()), child => child.Id == "nora");
    }

    /// <summary>The list was downloaded before the deletion and still contains the child.</summary>
    [Fact]
    public void Profile_deleted_during_synchronization_stays_deleted()
    {
        home.Children.MissingId = "emil";
        home.Network.Delay = 0.5;
        syncTestDevice.Begin(() => syncTestDevice.Sync.Synchronize());
        Game.Wait(0.2);
        Game.RunToEnd(() => syncTestDevice.Sync.SynchronizedDelete(syncTestDevice.Profiles.Get("nora")!));
        Game.Wait(5);
        Assert.Equal((false, null), (IsHere, syncTestDevice.Profiles.Get("emil")));
    }

    /// <summary>A screen may still use the removed profile object. Its synchroniser must not be reused for the new one.</summary>
    [Fact]
    public void Restored_profile_gets_new_synchronizer()
    {
        var before = syncTestDevice.Profiles.Get("nora")!;
        syncTestDevice.Archive.Archive(before);
        var late = Game.RunToEnd(() => Task.FromResult(syncTestDevice.Synchronizers.GetOrCreate(before)));
        syncTestDevice.Archive.Restore("eva");
        Assert.NotSame(late, Game.RunToEnd(() => Task.FromResult(syncTestDevice.Synchronizers.GetOrCreate(before))));
    }

    [Fact]
    public void List_of_other_account_removes_no_profile()
    {
        home.Children.MissingId = "nora";
        home.Children.Account = "grandmother";
        Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        // The grandmother's list arrives after the mother has signed in again.
        home.Children.Responding = () => home.Children.Account = "eva";
        Assert.ThrowsAny<OperationCanceledException>(() => Game.RunToEnd(() => syncTestDevice.Sync.Synchronize()));
        Assert.True(IsHere && File is not null);
    }

    /// <summary>For example, a parent logs in while the list is still being requested for a new child.</summary>
    [Fact]
    public void Parallel_synchronizations_both_succeed()
    {
        var failures = new List<Exception>();
        Game.RunToEnd(() => All(Ask(), Ask()));
        Assert.Empty(failures);

        Task Ask() => syncTestDevice.Sync.Synchronize(catchException: (_, failure) =>
        {
            failures.Add(failure);
            return true;
        });
    }

    /// <summary>On a slow connection, a list can be older than the parent's latest changes in the settings.</summary>
    [Fact]
    public void Outdated_list_does_not_undo_later_changes()
    {
        home.Children.Responding = () =>
        {
            syncTestDevice.Profiles.Remove(syncTestDevice.Profiles.Get("nora")!);
            syncTestDevice.Profiles.Add(new Profile("bo", "Bo", new ProfileAccount { Id = "eva" }));
        };
        Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        Assert.Equal(["emil", "bo"], syncTestDevice.Profiles.Select(child => child.Id));
    }

    /// <summary>
    /// The mother's list is still being processed when the grandmother signs in. Her storage knows none of these children.
    /// </summary>
    [Fact]
    public void Profiles_keep_account_whose_list_contains_them()
    {
        home.Children.MissingId = "emil";
        home.Network.Delay = 0.5;
        Task? late = null;
        Game.RunOnMainThread(() => late = syncTestDevice.Sync.Synchronize());
        Game.Wait(0.2);
        home.Children.Account = "grandmother";
        Game.Until(() => late!.IsCompleted);
        home.Children.MissingId = "nora";
        home.Network.HttpStatusCode = HttpStatusCode.Forbidden;
        Game.RunToEnd(() => syncTestDevice.Sync.Synchronize(catchException: (_, _) => true));
        Assert.True(IsHere && File is not null);
    }

    /// <param name="isPaused">Whether the game is about to reload, with better progress from another device.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Profile_is_not_removed_while_it_plays(bool isPaused)
    {
        Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        var nora = home.Begin(syncTestDevice, "nora");
        if (isPaused) nora.PlaySession!.Pause();
        home.Children.MissingId = "nora";
        Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        Assert.True(IsHere);
        Game.RunToEnd(nora.Quit);
        Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        Assert.False(IsHere);
    }

    /// <summary>On a shared computer a pupil's data is removed, but only once the cloud has all of it.</summary>
    [Fact]
    public void Removed_profile_is_complete_on_next_device()
    {
        Game.RunToEnd(() => syncTestDevice.Sync.SynchronizedRemove([syncTestDevice.Profiles.Get("nora")!]));
        Assert.True(!IsHere && File is null);
        Assert.Equal(4, home.Open("other").Read("nora")!.Progression.Coins);
        Game.RunToEnd(() => syncTestDevice.Sync.SynchronizedAdd(new Profile("nora", "Nora")));
        Assert.Equal((true, 4), (IsHere, syncTestDevice.Read("nora")!.Progression.Coins));
    }

    /// <summary>After an expired login, the children may have played on without uploads.</summary>
    [Fact]
    public void Progress_made_while_logged_out_is_uploaded_before_removal()
    {
        syncTestDevice.Storages.PersistChanges();
        Assert.True(syncTestDevice.Folder.Flush());
        syncTestDevice.Kill();
        home.IsSignedIn = false;
        Game.RunToEnd(() => syncTestDevice.Sync.Synchronize(syncTestDevice.Profiles.Get("nora")!));
        home.IsSignedIn = true;
        Game.RunToEnd(() => syncTestDevice.Sync.SynchronizedRemove([syncTestDevice.Profiles.Get("nora")!]));
        Assert.Null(File);
        Assert.Equal(4, home.Open("other").Read("nora")?.Progression.Coins);
    }

    /// <summary>
    /// Without a cloud, a synchroniser always succeeds. That proves nothing for a child whose cloud becomes unavailable at the last moment.
    /// </summary>
    [Fact]
    public void Unsent_save_is_kept_when_user_logs_out_during_removal()
    {
        syncTestDevice.Storages.PersistChanges();
        Assert.True(syncTestDevice.Folder.Flush());
        syncTestDevice.Kill();
        home.Network.NetworkError = true;
        Task? leaving = null;
        Game.RunOnMainThread(() => leaving = syncTestDevice.Sync.SynchronizedRemove([syncTestDevice.Profiles.Get("nora")!]));
        home.IsSignedIn = false;
        Game.Until(() => leaving!.IsCompleted);
        Assert.True(leaving!.IsFaulted && File is not null);
    }

    /// <summary>The storage has failed, and its synchroniser pauses. An adult who tries to log out again expects a new request.</summary>
    [Fact]
    public void Removal_is_tried_again_during_pause_after_error()
    {
        home.Play(syncTestDevice, "nora", coins: 5);
        home.Network.HttpStatusCode = HttpStatusCode.ServiceUnavailable;
        Assert.Throws<ProfileSynchronizationException>(RemoveAll);
        home.Network.HttpStatusCode = HttpStatusCode.OK;
        RemoveAll();
        Assert.False(IsHere);

        void RemoveAll() => Game.RunToEnd(() => syncTestDevice.Sync.SynchronizedRemove([.. syncTestDevice.Profiles]));
    }

    [Fact]
    public void Profile_of_this_device_can_be_created_and_deleted_in_account()
    {
        var (profiles, bo) = (syncTestDevice.Profiles, new Profile("auto", "Bo"));
        profiles.MakeRoomFor(profiles.Count + 1);
        profiles.Add(bo);
        Game.RunToEnd(() => syncTestDevice.Sync.SynchronizedCreate(bo));
        Assert.Equal(("auto", "eva", true), (bo.Id, bo.Account, bo.IsConfirmed));
        Assert.Contains(Game.RunToEnd(() => home.Children.GetProfiles()), child => child.Id == bo.IdInAccount);
        Game.RunToEnd(() => syncTestDevice.Sync.SynchronizedDelete(bo));
        Assert.Equal(2, Game.RunToEnd(() => home.Children.GetProfiles()).Count);
        var failure = Assert.Throws<ArgumentException>(() => Game.RunToEnd(() => syncTestDevice.Sync.SynchronizedDelete(bo)));
        Assert.StartsWith($"Profile {bo} is unknown", failure.Message);
    }
}
