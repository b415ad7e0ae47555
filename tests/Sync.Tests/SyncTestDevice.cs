using System.Collections.Concurrent;
using System.Text;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>
/// A computer on which children play. All that keeps their progress is as in the game; only the world in which they earn it is missing. It
/// can be killed, and starts again with what had reached its disk.
/// </summary>
public sealed class SyncTestDevice : IDisposable
{
    private readonly TestGame game;
    private readonly string path;
    private readonly IProfileService service;
    private readonly IChildrenCloud cloud;
    private readonly double interval;
    private readonly Log log = new();
    private readonly Events events = new();
    private Container services = null!;

    /// <param name="game">Keeps the time.</param>
    /// <param name="path">Where its disk lies.</param>
    /// <param name="service">Names the children.</param>
    /// <param name="cloud">Has what they have found.</param>
    /// <param name="interval">At least so many seconds lie between two messages about a child who plays.</param>
    public SyncTestDevice(TestGame game, string path, IProfileService service, IChildrenCloud cloud, double interval = 0.1)
    {
        (this.game, this.path, this.service, this.cloud, this.interval) = (game, path, service, cloud, interval);
        log.Written += Lines.Enqueue;
        Start();
    }

    /// <summary>Whether nobody has updated the game here, which notes less.</summary>
    public bool IsOlder { get; init; }

    /// <summary>What it has said and nobody has heard yet. Its disk writes there from a thread of its own.</summary>
    public ConcurrentQueue<LogEntry> Lines { get; } = [];

    public QuickDisk Disk { get; private set; } = null!;

    /// <summary>All that was ever put aside here, also when something else has taken its place since.</summary>
    public ConcurrentQueue<byte[]> Kept { get; } = [];

    public DataFolder Folder { get; private set; } = null!;

    public ISerializer<string> Serializer => services.Get<ISerializer<string>>();

    public DataStorageManager Storages => services.Get<DataStorageManager>();

    public ProfileArchive Left => services.Get<ProfileArchive>();

    public IProfileManager Profiles => services.Get<IProfileManager>();

    public IProfileSessionManager Sessions => services.Get<IProfileSessionManager>();

    public BackupStatus Safety => services.Get<BackupStatus>();

    public Framework.Screens Screens => services.Get<Framework.Screens>();

    public ISyncProfileManager Sync => services.Get<ISyncProfileManager>();

    public ProfileSynchronizerManager Synchronizers => services.Get<ProfileSynchronizerManager>();

    /// <summary>Whose game is open, also while it rests.</summary>
    public PlaySession? Playing => Sessions.Sessions.Cast<PlaySession>().FirstOrDefault(session => session.PlaySession is not null);

    /// <summary>What the game would find in the file of a child if it began now; null when there is nothing.</summary>
    public ProgressionCommit? Read(string child)
    {
        using var states = services.Create<ProfileStateManager>(new Profile(child, ""));
        return (ProgressionCommit?)game.RunToEnd(states.GetState);
    }

    /// <summary>What a child's file says of it; null when there is none, or nothing in it yet.</summary>
    public ProfileStatus? StatusOf(byte[]? file) => file is null ? null
        : Serializer.Deserialize<DataPersistenceObjectModel>(Encoding.UTF8.GetString(file))!.Data.GetValueOrDefault("Status")
            as ProfileStatus is { Save: not null } status ? status : null;

    public void PutAway() => game.RunOnMainThread(events.Sleep);

    public void ComeBack(double after) => game.RunOnMainThread(() => events.Resume(TimeSpan.FromSeconds(after)));

    /// <summary>Starts something that ends with the device, and does not wait for it.</summary>
    public void Begin(Func<Task> work) => game.RunOnMainThread(() => _ = services.Get<RoutineScope>().Run(async () =>
    {
        try
        {
            await work();
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            // Whoever asked is told, and tries again another time.
        }
    }));

    public void FillDisk(bool isFull)
    {
        Disk.IsFull = isFull;
        // Whoever waits to try again does so at once.
        if (!isFull) Folder.WriteSoon("awake", [1]);
    }

    /// <summary>The battery is empty. What the disk does not have by now is gone.</summary>
    public void Kill()
    {
        Disk.IsFull = true;
        Stop();
        Start();
    }

    public void Dispose() => Stop();

    private void Start() => game.RunOnMainThread(() =>
    {
        Disk = new QuickDisk(Kept);
        Folder = new DataFolder(path, log, Disk);
        services = new Container(game.Game.Services);
        services.Bind(log);
        services.Bind(Folder);
        services.Bind(new StoredTypes().Add<ProfileStatus>());
        services.Bind<FieldJsonSerializer>().As<ISerializer<string>>();
        services.Bind(new DataStorageManager(game.Game, []));
        services.Bind<BuildEnv>();
        services.Bind<AppInfo>();
        services.Bind<IProfileManager>().From(new ProfileManager(4));
        services.Bind<IProfileSessionManager>().From(new PlaySessions(this));
        services.Bind<IApplicationEventManager>().From(events);
        services.Bind(game.Add(new Scenes.SpinnerView { InvisibleOnStart = true }));
        services.Bind<Framework.Screens>();
        services.Bind(service).As<IProfileService>();
        services.Bind(cloud).As<IChildrenCloud>();
        services.Bind(new CloudStorageSynchronizerSettings { TooManyRequestsPauseDuration = 80, BackendIssuePauseDuration = 80 });
        // A busy machine needs much more than a child would wait.
        services.Bind(new ProfileSyncStorageOnResumeSettings { Timeout = 60 });
        services.Bind(new ProfileSyncStorageOnStateChangedSettings { Interval = interval });
        var list = new FileBaseDataStorage(new ObjectFileStorer(services.Get<ISerializer<string>>(), Folder, "list.json", log), log);
        services.Bind(list).As<IFullDataStorage>();
        new CloudInstaller().Install(services);
        Storages.Add(list, "list");
        services.Bind<ProfileManagerStorer>().With(list);
        services.Start();
    });

    private void Stop() => game.RunOnMainThread(() =>
    {
        services.Dispose();
        Folder.Dispose();
    });

    private sealed class Events : IApplicationEventManager
    {
        private readonly List<IApplicationEventHandler> handlers = [];

        public void Add(IApplicationEventHandler handler) => handlers.Add(handler);

        public void Remove(IApplicationEventHandler handler) => handlers.Remove(handler);

        public void Sleep()
        {
            foreach (var handler in handlers.OfType<IApplicationSleepHandler>().ToArray()) handler.OnApplicationSleep();
        }

        public void Resume(TimeSpan inactivity)
        {
            foreach (var handler in handlers.OfType<IApplicationResumeHandler>().ToArray()) handler.OnApplicationResume(inactivity);
        }
    }

    /// <summary>Under this name the save tells what the child has done.</summary>
    private const string Story = "beach/1";

    public static string StoryOf(ProfileStatus? status) =>
        status?.Save is { } save && save.ContainsSaveEntity(Story) ? save.GetSaveEntityData(Story) : "";

    /// <summary>Each child has its file open while it plays.</summary>
    public sealed class PlaySessions(SyncTestDevice syncTestDevice) : ProfileSessionManager(syncTestDevice.Profiles)
    {
        protected override IProfileSession CreateProfileContext(IProfile profile) => new PlaySession(syncTestDevice, profile);
    }

    public sealed class PlaySession(SyncTestDevice syncTestDevice, IProfile profile) : ProfileSession(profile, TimeProvider.System)
    {
        private IFullDataStorage? storage;

        public ProfileStatusManager Progress { get; private set; } = null!;

        /// <summary>What a board gives, or a door costs, and the time that it takes. The save tells all of it, in its order.</summary>
        public void Earn(int crowns, int coins, string what = "a board") => Do(what, status =>
        {
            status.Crowns += crowns;
            status.Coins += coins;
        });

        /// <summary>The child finds something, or buys something.</summary>
        public void Fill(Action<InventoryModel> change, string what) => Do(what, status =>
        {
            var inventoryModel = new InventoryModel(status.Save!, !syncTestDevice.IsOlder);
            change(inventoryModel);
            status.Collectables = inventoryModel.Shells;
            status.Outfits = Enumerable.Range(0, InventoryModel.Hats).Sum(hat => inventoryModel.Count($"hat-{hat}"));
        });

        private void Do(string what, Action<ProfileStatus> change) => Progress.Change(status =>
        {
            // The first save counts what the child really has.
            if (status.Save is null) status.Crowns = 0;
            status.Save ??= new Save();
            status.Save.SetSaveEntityData(Story, $"{StoryOf(status)}{what}; ");
            change(status);
            status.PlayTime++;
        });

        public override Task<IProfilePlaySession?> Start()
        {
            storage = new FileBaseStorageWithId(Profile.Id,
                new ObjectFileStorer(syncTestDevice.Serializer, syncTestDevice.Folder, StorageUtility.GetProfileSavePath(Profile.Id), syncTestDevice.log), syncTestDevice.log);
            syncTestDevice.Storages.Add(storage);
            Progress = new ProfileStatusManager(storage);
            Progress.Start();
            // A parent who looks after a new device first has changed something before the child has anything.
            if (!storage.HasKey(ProfileStatusManager.StorageKey)) Progress.Change(status => status.AssistMode = true);
            Setup();
            return Task.FromResult(PlaySession);
        }

        /// <summary>Whether the scenes of the game fail to come again.</summary>
        public bool Breaks { get; set; }

        public bool HasBroken { get; private set; }

        public override async Task<IProfilePlaySession?> Reload()
        {
            HasBroken = Breaks;
            if (Breaks) throw new InvalidOperationException("The scene did not come.");
            // Until the cover is there, the game goes on and writes what it knows.
            Progress.Change(status => status.PlayTime++);
            await Quit();
            return await Start();
        }

        public override Task<IProfilePlaySession?> Quit()
        {
            // As in the game, the last write comes when the child has already left.
            PlaySession?.End();
            if (storage is not null) syncTestDevice.Storages.Remove(storage);
            storage = null;
            return TearDown();
        }
    }
}
