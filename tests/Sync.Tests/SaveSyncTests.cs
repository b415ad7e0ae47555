using System.Net;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>Synchronisation of saves between devices, and conflicts between them.</summary>
public sealed class SaveSyncTests : IDisposable
{
    private readonly InMemoryCloudFamily home = new();

    private TestGame Game => home.Game;

    public void Dispose() => home.Dispose();

    [Fact]
    public void Saved_progress_is_uploaded_automatically()
    {
        var (one, other) = (home.Open("one"), home.Open("other"));
        var nora = home.Begin(one, "nora");
        for (var crown = 1; crown <= 3; crown++)
        {
            // The second and third save happen while the previous upload is still running.
            nora.Earn(1, 0);
            one.Storages.PersistChanges();
        }
        Game.Wait(1);
        Game.RunToEnd(() => other.Sync.Synchronize());
        Assert.Equal(3, other.Read("nora")!.Progression.Crowns);
        Assert.Null(other.Read("emil"));
    }

    /// <summary>The child stops playing here and continues on another device.</summary>
    [Fact]
    public void Progress_saved_just_before_quitting_is_uploaded()
    {
        var one = home.Open("one");
        var nora = home.Begin(one, "nora");
        nora.Earn(1, 0);
        one.Storages.PersistChanges();
        Game.Wait(0.5);
        nora.Earn(1, 0);
        Game.RunToEnd(nora.Quit);
        Game.Wait(0.5);
        Assert.Equal(2, home.Open("other").Read("nora")!.Progression.Crowns);
    }

    /// <summary>Moves are saved locally at once, but uploaded in batches. Until the upload, the progress does not count as safe.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Uploads_are_batched_during_play_and_immediate_at_its_end(bool isPutAway)
    {
        var one = home.Open("one", interval: 15);
        var nora = home.Begin(one, "nora");
        Earn();
        Assert.Equal((1, BackupState.Safe), (InCloud(), Safe()));
        for (var second = 0; second < 13; second++) Earn();
        Assert.Equal((1, BackupState.InProgress), (InCloud(), Safe()));
        Game.Wait(2);
        Assert.Equal((14, BackupState.Safe), (InCloud(), Safe()));
        Earn();
        Assert.Equal(14, InCloud());
        if (isPutAway) one.Suspend();
        else Game.RunToEnd(nora.Quit);
        Game.Wait(0.5);
        Assert.Equal((15, BackupState.Safe), (InCloud(), Safe()));

        void Earn()
        {
            nora.Earn(0, 1);
            one.Storages.PersistChanges();
            Game.Wait(1);
        }

        int InCloud() => one.StatusOf(home.Cloud.Get("nora/state")?.Data)?.Coins ?? 0;

        BackupState Safe() => one.BackupStatus.Of(nora.Profile);
    }

    /// <summary>A failed upload must be retried even if the child earns nothing more on this device.</summary>
    /// <param name="status">HTTP status of the storage's response; 0 without a network.</param>
    /// <param name="isAskedByOther">Whether the child has stopped playing and another caller starts the synchronisation.</param>
    [Theory]
    [InlineData(0, false)]
    [InlineData(0, true)]
    [InlineData(503, false)]
    public void Failed_upload_is_retried_without_new_progress(int status, bool isAskedByOther)
    {
        var one = home.Open("one", interval: 15);
        var nora = home.Begin(one, "nora");
        Fail(true);
        nora.Earn(4, 0);
        if (isAskedByOther)
        {
            Game.RunToEnd(nora.Quit);
            Assert.True(one.Folder.Flush());
            one.Kill();
            one.Begin(() => one.Sync.Synchronize());
        }
        else
        {
            one.Storages.PersistChanges();
        }
        Game.Wait(10);
        Assert.Null(home.Cloud.Get("nora/state"));
        Assert.Equal(BackupState.NotUploaded, one.BackupStatus.Of(one.Profiles.Get("nora")!));
        Fail(false);
        Game.Wait(16);
        Assert.Equal(4, one.StatusOf(home.Cloud.Get("nora/state")?.Data)?.Crowns);

        void Fail(bool value)
        {
            if (status == 0) home.Network.NetworkError = value;
            else home.Network.HttpStatusCode = value ? (HttpStatusCode)status : HttpStatusCode.OK;
        }
    }

    /// <summary>The child may continue on another device at once.</summary>
    [Fact]
    public void Failed_upload_is_retried_when_player_leaves()
    {
        var one = home.Open("one", interval: 15);
        var nora = home.Begin(one, "nora");
        home.Network.NetworkError = true;
        nora.Earn(4, 0);
        one.Storages.PersistChanges();
        Game.Wait(1);
        home.Network.NetworkError = false;
        Game.RunToEnd(nora.Quit);
        Game.Wait(0.5);
        Assert.Equal(4, one.StatusOf(home.Cloud.Get("nora/state")?.Data)?.Crowns);
    }

    /// <summary>The next account to sign in may not own the child.</summary>
    [Fact]
    public void Progress_is_uploaded_only_while_logged_in()
    {
        var one = home.Open("one");
        var nora = home.Begin(one, "nora");
        home.IsSignedIn = false;
        nora.Earn(4, 0);
        one.Storages.PersistChanges();
        Game.Wait(5);
        Assert.Null(home.Cloud.Get("nora/state"));
        home.IsSignedIn = true;
        Game.Wait(1);
        Assert.Equal(4, one.StatusOf(home.Cloud.Get("nora/state")?.Data)?.Crowns);
    }

    /// <summary>
    /// The storage may refuse a request only for a moment, so it is retried once, but not if the previous attempt failed too.
    /// </summary>
    [Theory]
    [InlineData(false, SynchronizationState.Synchronized)]
    [InlineData(true, SynchronizationState.Faulted)]
    public void Refused_request_is_retried_once(bool hasFailedBefore, SynchronizationState expected)
    {
        var one = home.Open("one", interval: 1000);
        var synchronizer = one.Synchronizers.GetOrCreate(one.Profiles.Get("nora")!);
        home.Network.NetworkError = hasFailedBefore;
        Game.RunToEnd(() => synchronizer.Synchronize());
        (home.Network.NetworkError, home.Network.HttpStatusCode, home.Network.SingleError) = (false, HttpStatusCode.Forbidden, true);
        Assert.Equal(expected, Game.RunToEnd(() => synchronizer.Synchronize()));
        Assert.Equal(SynchronizationState.Synchronized, Game.RunToEnd(() => synchronizer.Synchronize()));
    }

    /// <summary>Without a version, an upload would overwrite what another device has sent meanwhile.</summary>
    [Fact]
    public void Save_without_version_is_not_overwritten()
    {
        var one = home.Open("one", interval: 1000);
        home.Play(one, "nora");
        Game.RunToEnd(() => one.Sync.Synchronize());
        var cloud = home.Cloud.Get("nora/state")!;
        cloud.Identifier = cloud.Metadata[MetadataField.Identifier] = "";
        home.Play(one, "nora", coins: 3);
        var synchronizer = one.Synchronizers.GetOrCreate(one.Profiles.Get("nora")!);
        Assert.Equal(SynchronizationState.Faulted, Game.RunToEnd(() => synchronizer.Synchronize()));
        Assert.Equal(1, one.StatusOf(cloud.Data)!.Coins);
    }

    /// <summary>
    /// Progress is uploaded before the game ends. Otherwise the next device would continue from an old save, and one of the two would be
    /// lost.
    /// </summary>
    [Fact]
    public void Progress_saved_during_shutdown_is_uploaded()
    {
        var one = home.Open("one");
        var nora = home.Begin(one, "nora");
        Game.Game.ShutdownTimeout = 60;
        Game.Game.Quitting += () =>
        {
            nora.Earn(1, 0);
            one.Storages.PersistChanges();
        };
        Game.Game.Dispose();
        Assert.NotNull(home.Cloud.Get("nora/state"));
    }

    /// <summary>Another caller replaces the upload and then gives up, as a scene change does after its timeout.</summary>
    [Fact]
    public void Cancelled_synchronization_does_not_stop_upload()
    {
        var (one, other) = (home.Open("one"), home.Open("other"));
        var nora = home.Begin(one, "nora");
        home.Network.Delay = 0.5;
        nora.Earn(1, 0);
        one.Storages.PersistChanges();
        Game.Wait(0.2);
        var synchronizer = one.Synchronizers.GetOrCreate(nora.Profile);
        Assert.True(synchronizer.IsSynchronizing);
        using var end = new CancellationTokenSource();
        one.Begin(() => synchronizer.Synchronize(end.Token));
        end.Cancel();
        Game.Wait(5);
        Game.RunToEnd(() => other.Sync.Synchronize());
        Assert.Equal(1, other.Read("nora")?.Progression.Crowns);
    }

    /// <summary>A parent changes a setting on a new device. That creates a save there with the initial crown and nothing else.</summary>
    [Fact]
    public void Empty_save_of_new_device_never_wins()
    {
        var one = home.Open("one");
        home.Play(one, "nora", crowns: 0, coins: 5);
        home.Network.NetworkError = true;
        var other = new SyncTestDevice(Game, Directory.CreateTempSubdirectory("pawnhollow-").FullName, home.Children, home);
        other.Profiles.Add(new Profile("nora", "Nora", new ProfileAccount { Id = "eva", ProfileId = "nora" }));
        home.Begin(other, "nora");
        Game.RunToEnd(other.ActiveSession!.Quit);
        home.Network.NetworkError = false;
        Game.RunToEnd(() => one.Sync.Synchronize());
        Game.RunToEnd(() => other.Sync.Synchronize());
        Game.RunToEnd(() => one.Sync.Synchronize());
        Assert.Equal((5, 5), (one.Read("nora")!.Progression.Coins, other.Read("nora")!.Progression.Coins));
        other.Dispose();
    }

    /// <summary>
    /// Both devices were offline, so one save loses the conflict. Its backup stays until the child has played on for a while.
    /// </summary>
    [Fact]
    public void Backup_of_losing_save_stays_until_child_has_played_on()
    {
        var (one, other) = (home.Open("one"), home.Open("other"));
        var kept = StorageUtility.GetKeptSavePath("nora");
        home.Network.NetworkError = true;
        home.Play(one, "nora", coins: 3);
        home.Play(other, "nora", coins: 8);
        home.Network.NetworkError = false;
        Game.RunToEnd(() => one.Sync.Synchronize());
        Assert.Null(one.Folder.Read(kept));
        Game.RunToEnd(() => other.Sync.Synchronize());
        Assert.Contains("\"coins\":3", Text(other, kept));
        Game.RunToEnd(() => one.Sync.Synchronize());
        Assert.Contains("\"coins\":3", Text(one, kept));
        Assert.Equal((8, 8), (one.Read("nora")!.Progression.Coins, other.Read("nora")!.Progression.Coins));

        home.Play(one, "nora");
        Game.RunToEnd(() => one.Sync.Synchronize());
        Assert.NotNull(one.Folder.Read(kept));
        home.Begin(one, "nora").Progress.Change(status => status.PlayTime += 700);
        Game.RunToEnd(one.ActiveSession!.Quit);
        Game.RunToEnd(() => one.Sync.Synchronize());
        Assert.Null(one.Folder.Read(kept));
    }

    [Fact]
    public void Conflict_is_resolved_while_another_file_is_not_writable()
    {
        var (one, other) = (home.Open("one"), home.Open("other"));
        home.Network.NetworkError = true;
        home.Play(one, "nora", coins: 3);
        home.Play(other, "nora", coins: 8);
        home.Network.NetworkError = false;
        Game.RunToEnd(() => one.Sync.Synchronize());
        Directory.CreateDirectory(other.Folder.PathOf("preferences.json"));
        other.Folder.WriteSoon("preferences.json", [1]);
        Game.WaitForExternal(() => !other.Folder.IsPersistent);
        Game.RunToEnd(() => other.Sync.Synchronize());
        Assert.Equal(8, one.StatusOf(home.Cloud.Get("nora/state")!.Data)!.Coins);
    }

    /// <summary>After the next start, the old save on the disk must not count as a later version of the cloud save.</summary>
    [Fact]
    public void Cloud_save_stays_if_local_one_was_not_writable()
    {
        var (one, other) = (home.Open("one"), home.Open("other"));
        home.Network.NetworkError = true;
        home.Play(one, "nora", crowns: 3);
        for (var coin = 0; coin < 5; coin++) home.Play(other, "nora");
        Assert.True(other.Folder.Flush());
        // Another program has locked the save.
        var unfinished = Directory.CreateDirectory(other.Folder.PathOf(StorageUtility.GetProfileSavePath("nora") + ".new"));
        home.Play(other, "nora");
        Game.WaitForExternal(() => !other.Folder.IsPersistent);
        home.Network.NetworkError = false;
        Game.RunToEnd(() => one.Sync.Synchronize());
        Game.RunToEnd(() => other.Sync.Synchronize(catchException: (_, _) => true));
        other.Folder.TryFlush();
        other.Kill();
        unfinished.Delete();
        Game.RunToEnd(() => other.Sync.Synchronize());
        Assert.Equal((3, 3), (one.StatusOf(home.Cloud.Get("nora/state")!.Data)!.Crowns, other.Read("nora")!.Progression.Crowns));
    }

    /// <summary>If no other device has written to the cloud, no backup is needed.</summary>
    [Fact]
    public void Device_recognizes_its_own_upload_after_restart()
    {
        var one = home.Open("one");
        home.Play(one, "nora");
        Game.RunToEnd(() => one.Sync.Synchronize());
        one.Storages.PersistChanges();
        Assert.True(one.Folder.Flush());
        one.Kill();
        home.Play(one, "nora");
        Game.RunToEnd(() => one.Sync.Synchronize());
        Assert.Equal(2, one.Read("nora")!.Progression.Coins);
        Assert.Null(one.Folder.Read(StorageUtility.GetKeptSavePath("nora")));
    }

    [Fact]
    public void Resumed_session_loads_progress_from_other_device()
    {
        var (one, other) = (home.Open("one"), home.Open("other"));
        var nora = home.Begin(one, "nora");
        nora.Earn(0, 1);
        one.Storages.PersistChanges();
        Game.Wait(0.5);
        home.Play(other, "nora", crowns: 2);
        Game.RunToEnd(() => other.Sync.Synchronize());

        one.Resume(after: 5);
        Game.Wait(2);
        Assert.Equal(1, nora.Progress.Status.Coins);
        one.Resume(after: 5.1);
        Game.WaitForExternal(() => nora.Progress.Status.Crowns == 2);
        Assert.True(one.Sessions.IsPlaying(nora.Profile));
        nora.Earn(1, 0);
        one.Storages.PersistChanges();
        Game.Wait(0.5);
        Game.RunToEnd(() => other.Sync.Synchronize());
        Assert.Equal(3, other.Read("nora")!.Progression.Crowns);
    }

    /// <summary>The save was downloaded while the child played. It only waits until the session is suspended or ends.</summary>
    /// <param name="isAskedAnew">Whether new requests keep replacing the one that is applying the save.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Downloaded_save_is_applied_without_waiting_for_cloud(bool isAskedAnew)
    {
        var (one, other) = (home.Open("one"), home.Open("other"));
        var nora = home.Begin(one, "nora");
        home.Play(other, "nora", crowns: 2);
        Game.RunToEnd(() => other.Sync.Synchronize());
        nora.Earn(0, 1);
        one.Storages.PersistChanges();
        Game.WaitForExternal(() => one.Synchronizers.GetOrCreate(nora.Profile).Fault is not null);
        home.Network.Delay = 1000;
        if (isAskedAnew)
        {
            Game.RunToEnd(nora.Quit);
            for (var frame = 0; frame < 20; frame++)
            {
                one.Begin(() => one.Synchronizers.GetOrCreate(nora.Profile).Synchronize());
                Game.Step();
            }
            Game.WaitForExternal(() => one.StatusOf(one.Folder.Read(StorageUtility.GetProfileSavePath("nora")))?.Crowns == 2, 20);
            return;
        }
        one.Resume(after: 10);
        Game.WaitForExternal(() => nora.Progress.Status.Crowns == 2, 100);
        Assert.True(one.Sessions.IsPlaying(nora.Profile));
    }

    /// <summary>
    /// After a payment the child has fewer coins. That must not undo the purchase, neither here nor on a device with the older save.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Purchase_survives_synchronization_with_older_save(bool isAnswerLost)
    {
        var (one, other) = (home.Open("one"), home.Open("other"));
        home.Play(one, "nora", coins: 5);
        Rest();
        foreach (var (syncTestDevice, door) in new[] { (one, "the cave"), (other, "the mill") })
        {
            Pay(syncTestDevice, door);
            home.LosesResponses = isAnswerLost;
            Game.RunToEnd(() => syncTestDevice.Sync.Synchronize(catchException: (_, _) => isAnswerLost));
            home.LosesResponses = false;
            Pay(syncTestDevice, "its cellar");
            Rest();
        }
        foreach (var syncTestDevice in new[] { one, other })
        {
            var nora = syncTestDevice.StatusOf(syncTestDevice.Folder.Read(StorageUtility.GetProfileSavePath("nora")))!;
            Assert.Equal(1, nora.Coins);
            Assert.Equal("a board; the cave; its cellar; the mill; its cellar; ", SyncTestDevice.StoryOf(nora));
            Assert.Equal(SynchronizationState.Synchronized, syncTestDevice.Synchronizers.State);
        }

        void Pay(SyncTestDevice syncTestDevice, string door)
        {
            home.Begin(syncTestDevice, "nora").Earn(0, -1, door);
            Game.RunToEnd(syncTestDevice.ActiveSession!.Quit);
        }

        void Rest()
        {
            foreach (var syncTestDevice in new[] { one, other, one }) Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        }
    }

    /// <summary>
    /// The child pays on one device and earns a coin on another, while a third still has the save from before both. Comparing coins alone
    /// would go in a circle.
    /// </summary>
    [Fact]
    public void Purchase_survives_conflict_between_three_devices()
    {
        var (one, other, third) = (home.Open("one"), home.Open("other"), home.Open("third"));
        home.Play(one, "nora", coins: 1);
        Synchronize(one, other);
        home.Network.NetworkError = true;
        home.Play(other, "nora", coins: 2);
        home.Network.NetworkError = false;
        for (var board = 0; board < 2; board++) home.Play(one, "nora", coins: 2);
        Synchronize(one, third);
        home.Play(one, "nora", coins: -3);
        Synchronize(one, other, third, one, other, third);
        Assert.All([one, other, third], syncTestDevice => Assert.Equal(2, syncTestDevice.Read("nora")!.Progression.Coins));

        void Synchronize(params SyncTestDevice[] devices)
        {
            foreach (var syncTestDevice in devices) Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        }
    }

    /// <summary>Nora begins again on one device, and finds a third crown on the other, which does not know of that. A school keeps one game.</summary>
    [Theory]
    [InlineData(0, 3)]
    [InlineData(2, 3)]
    [InlineData(4, 4)]
    public void Game_with_more_crowns_wins_after_reset(int crownsAfterReset, int expected)
    {
        var (one, other) = (home.Open("one"), home.Open("other"));
        home.Play(one, "nora", crowns: 2);
        foreach (var syncTestDevice in new[] { one, other }) Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        home.Begin(one, "nora").Progress.Reset();
        one.ActiveSession!.Earn(crownsAfterReset, 1);
        Game.RunToEnd(one.ActiveSession.Quit);
        home.Play(other, "nora", crowns: 1);
        foreach (var syncTestDevice in new[] { one, other, one }) Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        Assert.All([one, other], syncTestDevice => Assert.Equal(expected, syncTestDevice.Read("nora")!.Progression.Crowns));
    }

    /// <summary>On the damaged disk, 4 coins have become 5. The game loads the backup, so the cloud must get that too.</summary>
    [Fact]
    public void Cloud_gets_same_progress_as_game_from_damaged_save()
    {
        var one = home.Open("one");
        home.Network.NetworkError = true;
        home.Play(one, "nora", coins: 4);
        Assert.True(one.Folder.Flush());
        var file = one.Folder.PathOf(StorageUtility.GetProfileSavePath("nora"));
        File.WriteAllBytes(file, WithWrongCoins(File.ReadAllBytes(file)));
        home.Network.NetworkError = false;
        Game.RunToEnd(() => one.Sync.Synchronize());
        Assert.Equal(4, one.StatusOf(home.Cloud.Get("nora/state")!.Data)!.Coins);
        Assert.Equal(4, home.Begin(one, "nora").Progress.Status.Coins);
    }

    /// <summary>An older version may have uploaded a damaged file. It is better than nothing, but must not replace progress.</summary>
    [Fact]
    public void Damaged_cloud_save_is_loaded_only_without_local_progress()
    {
        var (one, other) = (home.Open("one"), home.Open("other"));
        home.Play(other, "nora", coins: 1);
        Game.RunToEnd(() => other.Sync.Synchronize());
        Game.RunToEnd(() => one.Sync.Synchronize());
        home.Play(one, "nora", coins: 3);
        Game.RunToEnd(() => one.Sync.Synchronize());
        var cloud = home.Cloud.Get("nora/state")!;
        cloud.Data = WithWrongCoins(cloud.Data);
        Assert.Throws<ProfileSynchronizationException>(() => Game.RunToEnd(() => other.Sync.Synchronize()));
        Assert.Equal((1, 5), (other.Read("nora")!.Progression.Coins, home.Open("new").Read("nora")!.Progression.Coins));
        // The next save of the first device is intact again.
        home.Play(one, "nora", coins: 1);
        Game.RunToEnd(() => one.Sync.Synchronize());
        Game.RunToEnd(() => other.Sync.Synchronize());
        Assert.Equal(5, other.Read("nora")!.Progression.Coins);
    }

    /// <summary>The cloud was restored from yesterday's backup. The newer saves on the devices must win.</summary>
    [Fact]
    public void Newer_local_saves_win_over_restored_cloud_backup()
    {
        var one = home.Open("one");
        home.Play(one, "nora", coins: 3);
        Game.RunToEnd(() => one.Sync.Synchronize());
        var cloud = home.Cloud.Get("nora/state")!;
        var (data, identifier, notes) = (cloud.Data, cloud.Identifier, cloud.Metadata.ToDictionary());
        home.Play(one, "nora", crowns: 1);
        Game.RunToEnd(() => one.Sync.Synchronize());
        (cloud.Data, cloud.Identifier, cloud.Metadata) = (data, identifier, notes);
        Game.RunToEnd(() => one.Sync.Synchronize());
        Assert.Equal((1, 1), (one.Read("nora")!.Progression.Crowns, home.Open("other").Read("nora")!.Progression.Crowns));
    }

    /// <summary>
    /// A device had to delay a downloaded save because the child was playing. Meanwhile another save has won against it. Merging the
    /// inventory of the waiting device must not bring the losing save back.
    /// </summary>
    [Fact]
    public void Inventory_merge_does_not_revive_losing_save()
    {
        InventoryModel.AddTo(Game.Game.Content);
        var (one, richer, waiting) = (home.Open("one"), home.Open("richer"), home.Open("waiting"));
        home.Play(one, "nora");
        foreach (var syncTestDevice in new[] { one, richer, waiting }) Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
        home.Network.NetworkError = true;
        var nora = home.Begin(waiting, "nora");
        nora.Fill(inventoryModel => inventoryModel.Find(1), "a shell");
        home.Play(richer, "nora", crowns: 1, coins: 5);
        home.Network.NetworkError = false;
        home.Play(one, "nora", crowns: 1);
        // Less progress, but more play time.
        home.Play(one, "nora", coins: 0);
        Game.RunToEnd(() => one.Sync.Synchronize());
        Assert.Throws<ProfileSynchronizationException>(() => Game.RunToEnd(() => waiting.Sync.Synchronize()));
        Game.RunToEnd(() => richer.Sync.Synchronize());
        Game.RunToEnd(nora.Quit);
        foreach (var syncTestDevice in new[] { waiting, one, richer })
        {
            Game.RunToEnd(() => syncTestDevice.Sync.Synchronize());
            var has = syncTestDevice.Read("nora")!.Progression;
            Assert.Equal((1, 6, 1), (has.Crowns, has.Coins, has.Collectables));
        }
    }

    /// <summary>An older game version can't read that save, so it neither loads nor overwrites it and continues with its own.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(9)]
    public void Cloud_save_of_newer_version_is_neither_read_nor_replaced(int crowns)
    {
        var (one, other) = (home.Open("one"), home.Open("other"));
        home.Play(one, "nora");
        Game.RunToEnd(() => one.Sync.Synchronize());
        var cloud = home.Cloud.Get("nora/state")!;
        cloud.Metadata[MetadataField.DataFormatInt] = "2";
        var saved = cloud.Data;
        if (crowns > 0) home.Play(other, "nora", crowns);
        var failure = Assert.Throws<ProfileSynchronizationException>(() => Game.RunToEnd(() => other.Sync.Synchronize()));
        Assert.NotNull(SynchronizationException.CauseOf<OutdatedClientSynchronizationException>(failure));
        Assert.Equal((saved, crowns), (cloud.Data, other.Read("nora")?.Progression.Crowns ?? 0));
    }

    /// <summary>The cloud still has the save from before the payment, with more coins. It must not interrupt the child.</summary>
    [Fact]
    public void Older_cloud_save_with_more_coins_does_not_reload_session()
    {
        var one = home.Open("one");
        var nora = home.Begin(one, "nora");
        nora.Earn(0, 5);
        one.Storages.PersistChanges();
        Game.Wait(0.5);
        nora.Earn(0, -3);
        one.Storages.PersistChanges();
        Game.Wait(0.5);
        one.Resume(after: 10);
        Game.Wait(2);
        Assert.Equal(2, nora.Progress.Status.Coins);
        nora.Earn(1, 0);
        Game.RunToEnd(nora.Quit);
        Game.RunToEnd(() => one.Sync.Synchronize());
        Assert.Equal((1, 2), (one.Read("nora")!.Progression.Crowns, one.Read("nora")!.Progression.Coins));
    }

    /// <summary>
    /// A logout pauses the game and may fail after the file was replaced with the cloud's save. The game continues with its own progress, which must
    /// be saved too.
    /// </summary>
    [Fact]
    public void Session_continues_after_save_was_replaced_in_a_pause()
    {
        var (one, other) = (home.Open("one"), home.Open("other"));
        var nora = home.Begin(one, "nora");
        nora.Earn(0, 1);
        one.Storages.PersistChanges();
        home.Play(other, "nora", crowns: 2);
        Game.RunToEnd(() => other.Sync.Synchronize());
        nora.PlaySession!.Pause();
        Game.RunToEnd(() => one.Sync.Synchronize());
        nora.PlaySession.Resume();
        nora.Earn(3, 0);
        Game.RunToEnd(nora.Quit);
        Game.RunToEnd(() => one.Sync.Synchronize());
        Game.RunToEnd(() => other.Sync.Synchronize());
        Assert.Equal(3, other.Read("nora")!.Progression.Crowns);
        Assert.Contains("\"crowns\":2", Text(one, StorageUtility.GetKeptSavePath("nora")));
    }

    [Theory]
    [InlineData(HttpStatusCode.TooManyRequests, 0.08)]
    [InlineData(HttpStatusCode.ServiceUnavailable, 0.08)]
    [InlineData(HttpStatusCode.RequestEntityTooLarge, double.PositiveInfinity)]
    [InlineData(HttpStatusCode.NotImplemented, 0)]
    public void Synchronization_pauses_after_storage_errors(HttpStatusCode status, double pause)
    {
        var one = home.Open("one");
        home.Play(one, "nora");
        var nora = one.Profiles.Get("nora")!;
        home.Network.HttpStatusCode = status;
        Fails();
        home.Network.HttpStatusCode = HttpStatusCode.OK;
        if (pause > 0) Fails();
        Game.Wait(0.1);
        if (double.IsInfinity(pause)) Fails();
        else Game.RunToEnd(() => one.Sync.Synchronize(nora));
        Assert.Equal(double.IsInfinity(pause), home.Cloud.Get("nora/state") is null);

        void Fails() => Assert.Throws<ProfileSynchronizationException>(() => Game.RunToEnd(() => one.Sync.Synchronize(nora)));
    }

    private static string Text(SyncTestDevice syncTestDevice, string path) => System.Text.Encoding.UTF8.GetString(syncTestDevice.Folder.Read(path)!);

    /// <summary>Flips one bit of a save, which turns 4 coins into 5.</summary>
    private static byte[] WithWrongCoins(byte[] save)
    {
        byte[] damaged = [.. save];
        damaged[save.AsSpan().IndexOf("\"coins\":4"u8) + "\"coins\":".Length] ^= 1;
        return damaged;
    }
}
