/*
 * Tests how synchronisers handle overlapping requests, failures and conflicting edits. The first
 * three tests wrap a delegate in Worker, so that SynchronizerBase and CompositeSynchronizer can be
 * driven with slow or failing work. The last one passes two copies of a profile through
 * ProfileMetadataCloudSynchronizer and one shared cloud stub. RunToEnd waits for a
 * synchronisation, while RunOnMainThread only starts it, which is how two requests come to
 * overlap.
 */
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>A synchroniser runs one request at a time and reports every failure.</summary>
public sealed class SynchronizerTests : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance of the class for each test, so the log entries counted below
    /// come from one test only.
    /// </summary>
    private readonly TestGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void New_synchronization_cancels_running_one()
    {
        var slow = Make(async _ => await RealSeconds(1));
        Task<SynchronizationState>? first = null;
        // Only started, not awaited, so its one second of work is still running when the next
        // request arrives.
        game.RunOnMainThread(() => first = slow.Synchronize());
        Assert.Equal(SynchronizationState.Synchronized, game.RunToEnd(() => slow.Synchronize()));
        Assert.True(first!.IsCanceled && !slow.IsSynchronizing);

        using var end = new CancellationTokenSource();
        game.RunOnMainThread(() => first = slow.Synchronize(end.Token));
        end.Cancel();
        game.Wait(2);
        // A cancelled request is no fault: the state remains Synchronized from the run before.
        Assert.Equal((true, SynchronizationState.Synchronized), (first.IsCanceled, slow.State));
        slow.Dispose();
        Assert.Throws<ObjectDisposedException>(() => game.RunToEnd(() => slow.Synchronize()));
    }

    [Fact]
    public void Synchronizer_reports_fault_until_it_succeeds()
    {
        var begun = new List<SynchronizationState>();
        var isBroken = true;
        var one = Make(state =>
        {
            begun.Add(state);
            // Throws before any task exists, so the synchroniser has to catch exceptions from the
            // call itself, not just from an awaited task.
            return isBroken ? throw new InvalidCastException("Nobody has thought of that.") : Task.CompletedTask;
        });
        var both = new CompositeSynchronizer([Make(_ => Task.CompletedTask), one]);
        var states = new List<SynchronizationState>();
        both.StateChanged += states.Add;
        // From the second round on, both.State is Faulted, yet the worker must still be given
        // None, as the last assertion checks.
        for (var i = 0; i < 3; i++) Assert.Equal(SynchronizationState.Faulted, game.RunToEnd(() => both.Synchronize(both.State)));
        // The first failure creates the fault and the two after it count as attempts to recover,
        // hence 2 after three runs.
        Assert.Equal((2, "Nobody has thought of that."), (both.Fault!.RecoverAttempts, both.Fault.InnerException!.Message));
        Assert.Single(game.Lines, line => line.Message.Contains("has failed"));
        isBroken = false;
        game.RunToEnd(() => both.Synchronize(both.State));
        // Four runs raise two events, because repeated failures do not change the state.
        Assert.Equal([SynchronizationState.Faulted, SynchronizationState.Synchronized], states);
        // After a failure, the next attempt starts from the same state as the first.
        Assert.Equal((null, SynchronizationState.None), (both.Fault, Assert.Single(begun.Distinct())));
    }

    /// <summary>Otherwise nothing in a report tells why the progress of a pupil stays on one computer.</summary>
    [Fact]
    public void Fault_of_outdated_game_is_logged_once()
    {
        var one = Make(state => throw new OutdatedClientSynchronizationException(state));
        for (var i = 0; i < 3; i++) game.RunToEnd(() => one.Synchronize());
        Assert.Single(game.Lines, line => line.Message.Contains("newer version"));
    }

    /// <summary>A hat that was changed offline wins over the older one in the cloud, even if the clock of the device is slow.</summary>
    /// <param name="delay">How many seconds the clock of the devices is behind that of the storage.</param>
    [Theory]
    [InlineData(20)]
    [InlineData(3600)]
    public void Latest_profile_metadata_reaches_all_devices(int delay)
    {
        var cloud = new CloudStorageStub();
        // Only the first copy starts with metadata. The second has to get its hat from the cloud
        // before Change can find one.
        var (here, there) = (new Profile("nora", "Nora", new Hat { Size = 1 }, new Stay()), new Profile("nora", "Nora"));
        var network = new CloudNetworkStub { Delay = 0 };
        Synchronize(here);
        Synchronize(there);
        Assert.Equal(1, there.Metadata.OfType<Hat>().Single().Size);

        // The network stub is shared by all storages made below, so this cuts off both devices
        // until it is reset.
        network.NetworkError = true;
        Change(there, 2);
        Synchronize(there);
        network.NetworkError = false;
        // The game was restarted meanwhile.
        there = Restart(there);
        Synchronize(there);
        Synchronize(here);
        // Taking over hat 2 from the cloud must leave the local Stay in place, and the next line
        // checks that Stay was not uploaded.
        Assert.Equal((2, 1), (here.Metadata.OfType<Hat>().Single().Size, here.Metadata.OfType<Stay>().Count()));
        Assert.Empty(there.Metadata.OfType<Stay>());
        // This device has last seen a time of the storage, which is later than its own.
        Change(here, 3);
        Synchronize(here);
        Synchronize(there);
        Assert.Equal(3, there.Metadata.OfType<Hat>().Single().Size);

        void Synchronize(Profile profile)
        {
            // Puts the storage clock ahead of the devices by the delay, so comparing plain device
            // time with storage time would make the offline edit look older than the upload.
            var storage = new ProfileStorage(new CloudStorageServiceStub("eva", network, cloud) { NowDateTimeOffset = TimeSpan.FromSeconds(delay) }, "nora");
            using var synchronizer = new ProfileMetadataCloudSynchronizer(
                profile, storage, Serializer, "0.1.0", game.Game.Services.Create<SynchronizerServices>());
            game.RunToEnd(() => ((ISynchronizer)synchronizer).Synchronize());
        }

        // Edits the hat while a synchroniser for the profile exists, but does not ask it to
        // synchronise. The size must be set before InternalUpdate, so that whatever reacts to the
        // update sees the new value.
        void Change(Profile profile, int size)
        {
            var storage = new ProfileStorage(new CloudStorageServiceStub("eva", network, cloud), "nora");
            using var synchronizer = new ProfileMetadataCloudSynchronizer(
                profile, storage, Serializer, "0.1.0", game.Game.Services.Create<SynchronizerServices>());
            profile.Metadata.OfType<Hat>().Single().Size = size;
            profile.InternalUpdate();
        }
    }

    private static FieldJsonSerializer Serializer { get; } =
        new(new StoredTypes().Add<Hat>().Add<Stay>().Add<ProfileEditTime>().Add<ProfileManagerState>());

    /// <summary>
    /// A round trip through the serialiser keeps only what is stored with the profile, so the
    /// offline edit must win without any state held in memory.
    /// </summary>
    private static Profile Restart(Profile profile) => Serializer.Deserialize<Profile>(Serializer.Serialize(profile))!;

    private ISynchronizer Make(Func<SynchronizationState, Task> work) => new Worker(work, game.Game.Services.Create<SynchronizerServices>());

    private sealed class Worker(Func<SynchronizationState, Task> work, SynchronizerServices services) : SynchronizerBase(services)
    {
        /// <summary>
        /// The delegate receives no cancellation token, so the cancellation tested above has to
        /// come from outside it.
        /// </summary>
        protected override Task SynchronizeState(SynchronizationState state) => work(state);
    }

    [Stored("Hat")]
    private sealed class Hat : IProfileCloudMetadata
    {
        [Stored("size")] public int Size { get; set; }

        /// <summary>
        /// Hats are equal when their sizes are, and null or other metadata never matches.
        /// </summary>
        public bool Equals(IProfileMetadata? other) => other is Hat hat && hat.Size == Size;
    }

    /// <summary>Metadata that is not synchronised.</summary>
    [Stored("Stay")]
    private sealed class Stay : IProfileMetadata
    {
        [Stored("here")] public int Here { get; set; }

        public bool Equals(IProfileMetadata? other) => other is Stay;
    }
}
