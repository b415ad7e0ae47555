using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>
/// Randomised test of three devices and two children with network, disk and login failures. It records every state that was safely stored
/// and checks regularly that no found or bought item is lost on any device. A save may only be replaced by a conflicting one with at least
/// as much progress, and must then be kept as a backup.
/// </summary>
public sealed class SyncSimulation : IDisposable
{
    private const int Devices = 3;
    private const int Children = 2;
    private const int Remembered = 60;

    private readonly TestGame game;
    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-").FullName;
    private readonly Random random;
    private readonly int seed;
    private readonly List<string> story = [];
    private readonly ProgressHistory[] histories = [.. Enumerable.Range(0, Children).Select(_ => new ProgressHistory())];

    /// <summary>Per child, the places of all found or bought items that were safely stored once.</summary>
    private readonly HashSet<string>[] found = [.. Enumerable.Range(0, Children).Select(_ => new HashSet<string>())];
    private readonly List<UnreliableStorage>[] connections = [.. Enumerable.Range(0, Devices).Select(_ => new List<UnreliableStorage>())];
    private readonly int[] failureRates = new int[Devices];
    private readonly bool[] isSignedIn = [.. Enumerable.Repeat(true, Devices)];
    private readonly FakeProfileService profileService = new("child-0", "child-1");
    private readonly SyncTestDevice[] devices;
    private int actionCount;

    public SyncSimulation(int seed, TestGame game, Func<IProfile, ProfileStorage> cloud)
    {
        (this.seed, this.game, random) = (seed, game, new Random(seed));
        InventoryModel.AddTo(game.Game.Content);
        devices = [.. Enumerable.Range(0, Devices).Select(number =>
            new SyncTestDevice(game, Path.Combine(folder, $"{number}"), profileService,
                new Cloud(child => Connect(number, child, cloud(child)), () => isSignedIn[number], profileService, game),
                interval: number == 0 ? 15 : 0.1))];
        // Wait until working disks have written everything before the next frame. This makes a seed reproducible on slow machines.
        game.IsServerBusy = () => devices.Any(syncTestDevice => !syncTestDevice.Disk.IsFull && !syncTestDevice.Folder.Flush());
        SynchronizeAndCheck();
    }

    /// <summary>Whether the cloud is a real server in another process.</summary>
    public bool HasRealCloud { get; init; }

    /// <summary>Runs this number of random steps.</summary>
    public void Run(int steps)
    {
        for (var step = 0; step <= steps; step++)
        {
            try
            {
                if (step == steps)
                {
                    SynchronizeAndCheck();
                    return;
                }
                var number = random.Next(Devices);
                RunRandomStep(number, devices[number]);
                RecordStoredProgress();
                AddLogToStory();
                if (random.Next(40) == 0) SynchronizeAndCheck();
            }
            catch (Exception exception)
            {
                throw new InvalidOperationException($"Seed {seed}, step {step}: {exception.Message}\n{string.Join("\n", story.TakeLast(Remembered))}",
                    exception);
            }
        }
    }

    public void Dispose()
    {
        foreach (var syncTestDevice in devices) syncTestDevice.Dispose();
        Directory.Delete(folder, true);
    }

    private void RunRandomStep(int number, SyncTestDevice syncTestDevice)
    {
        var child = random.Next(Children);
        switch (random.Next(26))
        {
            case >= 22 when syncTestDevice.ActiveSession is { } playing:
                var (square, hat, buys) = (random.Next(InventoryModel.Squares), random.Next(InventoryModel.Hats), random.Next(4) == 0);
                var wish = $"{(buys ? $"hat {hat}" : $"square {square}")}, wish {++actionCount}";
                game.RunOnMainThread(() => playing.Fill(inventoryModel =>
                {
                    if (buys) inventoryModel.Buy(hat);
                    else inventoryModel.Find(square);
                }, wish));
                AddToStory(number, $"{playing.Profile} has {string.Join(' ', new InventoryModel(playing.Progress.Status.Save!).Places)} after {wish}");
                histories[IndexOf(playing.Profile)].Add(playing.Progress.GetState());
                break;
            case < 7 when syncTestDevice.ActiveSession is { } playing:
                var (crowns, coins, isSaved) = (random.Next(8) == 0 ? 1 : 0, random.Next(3), random.Next(2) == 0);
                var wealth = playing.Progress.Status.Coins;
                if (wealth > 0 && random.Next(4) == 0) (crowns, coins) = (0, -random.Next(1, wealth + 1));
                var what = $"{(coins < 0 ? "door" : "board")} {++actionCount}";
                AddToStory(number, $"{playing.Profile} has {crowns} crowns and {coins} coins more from {what}{(isSaved ? ", which is saved" : "")}");
                game.RunOnMainThread(() => playing.Earn(crowns, coins, what));
                histories[IndexOf(playing.Profile)].Add(playing.Progress.GetState());
                if (isSaved) game.RunOnMainThread(syncTestDevice.Storages.PersistChanges);
                break;
            case < 7 when !syncTestDevice.IsReloading && syncTestDevice.Profiles.Get($"child-{child}") is { } profile:
                AddToStory(number, $"{profile} begins to play");
                game.RunToEnd(() => syncTestDevice.Sessions.GetOrCreate(profile).Start());
                break;
            case < 9 when syncTestDevice.ActiveSession is { } playing:
                AddToStory(number, $"{playing.Profile} stops playing");
                game.RunToEnd(playing.Quit);
                break;
            case < 12 when isSignedIn[number]:
                profileService.MissingId = failureRates[number] == 0 && random.Next(10) == 0 ? $"child-{child}" : "";
                profileService.IsDown = random.Next(100) < failureRates[number];
                AddToStory(number, $"synchronises{(profileService.MissingId.Length == 0 ? "" : $", and the list lacks {profileService.MissingId}")}");
                syncTestDevice.Begin(() => SynchronizeAll(syncTestDevice));
                break;
            case 12:
                failureRates[number] = random.Next(3) * 30;
                foreach (var connection in connections[number]) connection.FailureRate = failureRates[number];
                AddToStory(number, $"{failureRates[number]} of 100 requests go wrong");
                break;
            case 13:
                syncTestDevice.FillDisk(!syncTestDevice.Disk.IsFull);
                AddToStory(number, syncTestDevice.Disk.IsFull ? "the disk is full" : "the disk has room again");
                break;
            case 14:
                AddToStory(number, "the battery is empty");
                Kill(syncTestDevice);
                break;
            case 15:
                AddToStory(number, "somebody comes back to the game");
                syncTestDevice.Resume(after: 10);
                break;
            // An adult removes a child when nobody plays, and cancels that if it takes too long.
            case 16 when isSignedIn[number] && syncTestDevice.ActiveSession is null && syncTestDevice.Profiles.Get($"child-{child}") is { } profile:
                AddToStory(number, $"{profile} leaves");
                using (var end = new CancellationTokenSource())
                {
                    syncTestDevice.Begin(() => syncTestDevice.Sync.SynchronizedRemove([profile], end.Token));
                    game.Wait(1);
                    end.Cancel();
                }
                break;
            case 17:
                isSignedIn[number] = !isSignedIn[number];
                AddToStory(number, isSignedIn[number] ? "somebody signs in" : "nobody is signed in, and somebody asks how safe the children are");
                game.RunOnMainThread(() => _ = syncTestDevice.Profiles.Select(syncTestDevice.Synchronizers.GetOrCreate).ToArray());
                break;
            case 18:
                var days = random.Next(2) == 0 ? 366 : -366;
                AddToStory(number, $"the clocks are {days} days further");
                game.TestTimeProvider.Advance(TimeSpan.FromDays(days));
                break;
            default:
                var frames = random.Next(1, 20);
                AddToStory(number, $"{frames} frames pass");
                for (var frame = 0; frame < frames; frame++)
                {
                    game.Step();
                    // Real servers need real time, not game time.
                    if (HasRealCloud) Thread.Sleep(1);
                }
                break;
        }
    }

    private ProfileStorage Connect(int number, IProfile child, ProfileStorage storage)
    {
        var connection = new UnreliableStorage(storage.Service, random)
        {
            FailureRate = failureRates[number],
            // Record every uploaded state: it may win on another device even if this disk never stored it.
            OnUpload = (path, file) =>
            {
                if (path == storage.PathOfState && devices![number].StatusOf(file) is { } status) histories[IndexOf(child)].Add(status, isUploaded: true);
            },
        };
        connections[number].Add(connection);
        return storage with { Service = connection };
    }

    /// <summary>
    /// Synchronises all children. First connects those again that the account did not list for a while. The products do this by the game in the save.
    /// </summary>
    private static async Task SynchronizeAll(SyncTestDevice syncTestDevice)
    {
        var list = await syncTestDevice.Sync.FetchList();
        foreach (var child in syncTestDevice.Profiles.Where(child => !child.IsConfirmed && list.Profiles.Contains(child)))
        {
            child.AssignTo(child.Account, child.Id);
            syncTestDevice.Profiles.Update(child);
        }
        await syncTestDevice.Sync.Synchronize(list);
    }

    private void AddToStory(int number, string what) => story.Add($"{(char)('A' + number)}: {what}");

    /// <summary>Adds the log entries of all devices to the list of steps that a failure message shows.</summary>
    private void AddLogToStory()
    {
        foreach (var (number, syncTestDevice) in devices.Index())
        {
            while (syncTestDevice.Lines.TryDequeue(out var line)) AddToStory(number, $"  \"{line.Message}\"");
        }
    }

    /// <summary>Records what working disks have stored. From then on it must not be lost.</summary>
    private void RecordStoredProgress()
    {
        foreach (var syncTestDevice in devices.Where(syncTestDevice => !syncTestDevice.Disk.IsFull))
        {
            Assert.True(syncTestDevice.Folder.Flush(), "The disk does not take what was saved.");
            for (var child = 0; child < Children; child++)
            {
                if (StatusOf(syncTestDevice, child) is not { } status) continue;
                histories[child].Add(status);
                histories[child].Safe.Add(SyncTestDevice.StoryOf(status));
                found[child].UnionWith(new InventoryModel(status.Save!).Places);
            }
        }
    }

    private static int IndexOf(IProfile profile) => int.Parse(profile.Id["child-".Length..], System.Globalization.CultureInfo.InvariantCulture);

    private static ProfileStatus? StatusOf(SyncTestDevice syncTestDevice, int child) =>
        syncTestDevice.StatusOf(syncTestDevice.Folder.Read(StorageUtility.GetProfileSavePath($"child-{child}")));

    /// <summary>
    /// Simulates a power loss. With a full disk the device loses recent progress or its sync state. Its older save then conflicts with the
    /// newer one, and the game cannot tell which is later.
    /// </summary>
    private void Kill(SyncTestDevice syncTestDevice)
    {
        var before = Enumerable.Range(0, Children).Select(Remember).ToArray();
        syncTestDevice.Kill();
        for (var child = 0; child < Children; child++)
        {
            var now = Remember(child);
            if (now != before[child]) histories[child].Relived.Add(now.Story);
        }

        (string Story, string Note) Remember(int child) => (SyncTestDevice.StoryOf(StatusOf(syncTestDevice, child)),
            Convert.ToHexString(syncTestDevice.Folder.Read(StorageUtility.GetCloudNotePath($"child-{child}")) ?? []));
    }

    /// <summary>Ends all failures and sessions, synchronises every device twice, and checks that all agree and nothing is lost.</summary>
    private void SynchronizeAndCheck()
    {
        story.Add("All is well again.");
        Array.Clear(failureRates);
        foreach (var connection in connections.SelectMany(connection => connection)) connection.FailureRate = 0;
        (profileService.MissingId, profileService.IsDown) = ("", false);
        Array.Fill(isSignedIn, true);
        foreach (var syncTestDevice in devices) syncTestDevice.FillDisk(false);
        game.WaitForExternal(() => !devices.Any(syncTestDevice => syncTestDevice.IsReloading));
        foreach (var syncTestDevice in devices)
        {
            foreach (var session in syncTestDevice.Sessions.Sessions.ToArray()) game.RunToEnd(session.Quit);
        }
        game.Wait(0.5);
        // Wait for running synchronisations, so that they don't collide with the next ones.
        game.WaitForExternal(() =>
            !devices.Any(syncTestDevice => syncTestDevice.Profiles.Any(child => syncTestDevice.Synchronizers.GetOrCreate(child).IsSynchronizing)));
        RecordStoredProgress();
        for (var round = 0; round < 2; round++)
        {
            foreach (var syncTestDevice in devices)
            {
                Synchronize(syncTestDevice);
                AddLogToStory();
                // The winning save may have gained items from the losing one.
                RecordStoredProgress();
            }
        }
        for (var child = 0; child < Children; child++)
        {
            var copies = devices.Select(syncTestDevice => StatusOf(syncTestDevice, child)).ToArray();
            var stories = copies.Select(SyncTestDevice.StoryOf).ToArray();
            Assert.True(stories.Distinct().Count() == 1, $"Child {child} has {string.Join(" here, and there ", stories)}.");
            CheckInventories(child, [.. copies.OfType<ProfileStatus>().Select(status => new InventoryModel(status.Save!))]);
            var kept = devices.SelectMany(syncTestDevice => syncTestDevice.Backups.Select(syncTestDevice.StatusOf)).Select(SyncTestDevice.StoryOf);
            histories[child].Check($"Child {child}", stories[0], [.. kept]);
            histories[child] = new ProgressHistory();
            if (copies[0] is { } status) histories[child].Add(status, isUploaded: true);
        }
        foreach (var syncTestDevice in devices) syncTestDevice.Backups.Clear();
    }

    /// <summary>Checks that all devices have the same inventory, with every found item once and every bought item.</summary>
    private void CheckInventories(int child, InventoryModel[] inventories)
    {
        foreach (var inventoryModel in inventories)
        {
            var places = inventoryModel.Places.ToArray();
            Assert.True(found[child].IsSubsetOf(places), $"Child {child} has lost what it got in {string.Join(", ", found[child].Except(places))}.");
            foreach (var hat in places.Where(place => place.StartsWith("shop/", StringComparison.Ordinal)).Select(place => place["shop/".Length..]))
                Assert.True(inventoryModel.Count(hat) == 1, $"Child {child} has {inventoryModel.Count(hat)} {hat}.");
            Assert.True(inventoryModel.ExtraShells == inventories[0].ExtraShells && inventoryModel.Shells == inventories[0].Shells
                && inventoryModel.ExtraShells <= 3 * InventoryModel.Hats,
                $"Child {child} has {inventoryModel.Shells} shells here, {inventories[0].Shells} there, and {inventoryModel.ExtraShells} that lay nowhere.");
        }
    }

    /// <summary>
    /// Synchronises, and retries up to four times: a late request of the same device can cause a refusal, and a resumed device may still be
    /// synchronising.
    /// </summary>
    private void Synchronize(SyncTestDevice syncTestDevice)
    {
        for (var tries = 1; ; tries++)
        {
            try
            {
                game.RunToEnd(() => SynchronizeAll(syncTestDevice));
                return;
            }
            catch (ProfileSynchronizationException) when (tries < 5)
            {
                game.Wait(0.1);
            }
        }
    }

    /// <summary>
    /// All states of a child since the devices last agreed, each with its story: the child's actions in order, as text. If one state is a
    /// later version of another, its story starts with the other's story.
    /// </summary>
    private sealed class ProgressHistory
    {
        private readonly List<(string Story, ProfileProgression Progression)> moments = [];

        /// <summary>Stories of the states that were uploaded.</summary>
        private readonly HashSet<string> uploaded = [];

        /// <summary>Stories of the states that have reached a disk.</summary>
        public HashSet<string> Safe { get; } = [];

        /// <summary>Stories of the states from which a device continued after it had lost newer progress or its sync state.</summary>
        public HashSet<string> Relived { get; } = [];

        public void Add(ProfileStatus status, bool isUploaded = false)
        {
            moments.Add((SyncTestDevice.StoryOf(status), ProfileProgression.Of(status)));
            if (isUploaded) uploaded.Add(moments[^1].Story);
        }

        public void Check(string child, string now, string[] kept)
        {
            foreach (var lost in Safe.Where(story => !IsIn(story, now)))
            {
                var rivals = moments.Where(one => IsIn(one.Story, now) && (!IsIn(one.Story, lost) || HasBecomeRival(one.Story))).ToArray();
                var losers = moments.Where(one => IsIn(lost, one.Story)).ToArray();
                Assert.True(HasWon(rivals, losers) || HasWonAgainstWinner(lost, now, losers),
                    $"{child} has lost \"{lost}\" to \"{now}\", which never had more.\nIt had {Describe(losers)}.\nThe other had {Describe(rivals)}.");
                Assert.True(kept.Any(story => IsIn(lost, story)), $"{child} has lost \"{lost}\" to \"{now}\", and no device has a backup of it.");
            }
        }

        /// <summary>
        /// Whether a state can have won against its own later versions: a device has continued from it or, without its sync state, has found it in the cloud.
        /// </summary>
        private bool HasBecomeRival(string story) =>
            Relived.Contains(story) || (uploaded.Contains(story) && Relived.Any(relived => IsIn(story, relived)));

        /// <summary>
        /// Whether a third save has won against the lost one, and then lost to the current one itself, perhaps after a purchase. All items are merged, but the
        /// piece stands further back.
        /// </summary>
        private bool HasWonAgainstWinner(string lost, string now, (string Story, ProfileProgression Progression)[] losers) =>
            moments.Where(third => !IsIn(third.Story, lost) && !IsIn(lost, third.Story) && HasWon([third], losers))
                .Any(third => HasWon([.. moments.Where(one => IsIn(one.Story, now) && !IsIn(one.Story, third.Story))],
                    [.. moments.Where(one => IsIn(third.Story, one.Story))]));

        private static bool HasWon((string Story, ProfileProgression Progression)[] rivals, (string Story, ProfileProgression Progression)[] losers) =>
            rivals.Any(rival => losers.Any(loser => rival.Progression.CompareTo(loser.Progression) >= 0));

        private static string Describe(IEnumerable<(string Story, ProfileProgression Progression)> moments) =>
            string.Join("\n    ", moments.Select(one => $"{FieldJsonSerializer.Untyped.Serialize(one.Progression)} after \"{one.Story}\"").Distinct());

        private static bool IsIn(string past, string story) => story.StartsWith(past, StringComparison.Ordinal);
    }

    private sealed class Cloud(Func<IProfile, ProfileStorage> storageOf, Func<bool> isSignedIn, IProfileService service, TestGame game) : IChildrenCloud
    {
        public bool Knows(IProfile profile) => isSignedIn();

        public ProfileStorage StorageOf(IProfile profile) => storageOf(profile);

        public IEnumerable<ISynchronizer> OtherSynchronizersOf(IProfile profile) =>
            [new ProfileServiceSynchronizer(profile, service, game.Game.Services.Create<SynchronizerServices>())];
    }
}
