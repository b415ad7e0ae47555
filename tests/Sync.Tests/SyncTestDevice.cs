using System.Collections.Concurrent;
using System.Text;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>
/// A simulated device with the game's real saving and synchronisation, but without boards. `Kill` simulates a power loss: the device
/// restarts with what had reached its disk.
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

    /// <param name="game">Provides the game clock and the main thread.</param>
    /// <param name="path">Data folder of the device.</param>
    /// <param name="service">Service with the list of profiles.</param>
    /// <param name="cloud">Cloud storage of the saves.</param>
    /// <param name="interval">Minimum time between two uploads while a child plays, in seconds.</param>
    public SyncTestDevice(TestGame game, string path, IProfileService service, IChildrenCloud cloud, double interval = 0.1)
    {
        (this.game, this.path, this.service, this.cloud, this.interval) = (game, path, service, cloud, interval);
        log.Written += Lines.Enqueue;
        Start();
    }

    /// <summary>Log entries not read yet. The disk thread writes here too, so the queue is concurrent.</summary>
    public ConcurrentQueue<LogEntry> Lines { get; } = [];

    public SimulatedDisk Disk { get; private set; } = null!;

    /// <summary>All backups ever written on this device, including those overwritten since.</summary>
    public ConcurrentQueue<byte[]> Backups { get; } = [];

    public DataFolder Folder { get; private set; } = null!;

    public ISerializer<string> Serializer => services.Get<ISerializer<string>>();

    public DataStorageManager Storages => services.Get<DataStorageManager>();

    public ProfileArchive Archive => services.Get<ProfileArchive>();

    public IProfileManager Profiles => services.Get<IProfileManager>();

    public IProfileSessionManager Sessions => services.Get<IProfileSessionManager>();

    public BackupStatus BackupStatus => services.Get<BackupStatus>();

    public Framework.Screens Screens => services.Get<Framework.Screens>();

    public ISyncProfileManager Sync => services.Get<ISyncProfileManager>();

    public ProfileSynchronizerManager Synchronizers => services.Get<ProfileSynchronizerManager>();

    /// <summary>The session with a running game, also while the game is suspended.</summary>
    public PlaySession? ActiveSession => Sessions.Sessions.Cast<PlaySession>().FirstOrDefault(session => session.PlaySession is not null);

    /// <summary>Whether a game is being reloaded. The real game covers the screen meanwhile, so no other one can start.</summary>
    public bool IsReloading { get; private set; }

    /// <summary>Reads the saved progress of a child as the game would at its start. Null if there is none.</summary>
    public ProgressionCommit? Read(string child)
    {
        using var states = services.Create<ProfileStateManager>(new Profile(child, ""));
        return (ProgressionCommit?)game.RunToEnd(states.GetState);
    }

    /// <summary>Parses a save file. Null if there is no file or it has no save yet.</summary>
    public ProfileStatus? StatusOf(byte[]? file) => file is null ? null
        : Serializer.Deserialize<DataPersistenceObjectModel>(Encoding.UTF8.GetString(file))!.Data.GetValueOrDefault("Status")
            as ProfileStatus is { Save: not null } status ? status : null;

    public void Suspend() => game.RunOnMainThread(events.Sleep);

    public void Resume(double after) => game.RunOnMainThread(() => events.Resume(TimeSpan.FromSeconds(after)));

    /// <summary>Starts work that is cancelled with the device, without waiting for it.</summary>
    public void Begin(Func<Task> work) => game.RunOnMainThread(() => _ = services.Get<RoutineScope>().Run(async () =>
    {
        try
        {
            await work();
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            // Ignored: the simulation tries again later.
        }
    }));

    public void FillDisk(bool isFull)
    {
        Disk.IsFull = isFull;
        // A new write makes the folder retry the failed ones at once.
        if (!isFull) Folder.WriteSoon("awake", [1]);
    }

    /// <summary>Simulates a power loss: everything that is not on the disk yet is lost.</summary>
    public void Kill()
    {
        Disk.IsFull = true;
        Stop();
        Start();
    }

    public void Dispose() => Stop();

    private void Start() => game.RunOnMainThread(() =>
    {
        Disk = new SimulatedDisk(Backups);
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
        // Longer than in the game, because test machines can be slow.
        services.Bind(new ProfileSyncStorageOnResumeSettings { Timeout = 60 });
        services.Bind(new ProfileSyncStorageOnStateChangedSettings { Interval = interval });
        var list = new AppDataStorage("list", new ObjectFileStorer(services.Get<ISerializer<string>>(), Folder, "list.json", log), log);
        services.Bind(list).As<IAppDataStorage>();
        new CloudInstaller().Install(services);
        Storages.Add(list);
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

    /// <summary>Key of the save entity that lists the actions of the child in order.</summary>
    private const string Story = "beach/1";

    public static string StoryOf(ProfileStatus? status) =>
        status?.Save is { } save && save.ContainsSaveEntity(Story) ? save.GetSaveEntityData(Story) : "";

    public sealed class PlaySessions(SyncTestDevice syncTestDevice) : ProfileSessionManager(syncTestDevice.Profiles)
    {
        protected override IProfileSession CreateProfileContext(IProfile profile) => new PlaySession(syncTestDevice, profile);
    }

    /// <summary>Opens the save file of the profile while it plays.</summary>
    public sealed class PlaySession(SyncTestDevice syncTestDevice, IProfile profile) : ProfileSession(profile, TimeProvider.System)
    {
        private ProfileDataStorage? storage;

        public ProfileStatusManager Progress { get; private set; } = null!;

        /// <summary>Changes crowns and coins as a board or a door does, and appends `what` to the story in the save.</summary>
        public void Earn(int crowns, int coins, string what = "a board") => Do(what, status =>
        {
            status.Crowns += crowns;
            status.Coins += coins;
        });

        /// <summary>Changes the inventory: the child finds or buys something.</summary>
        public void Fill(Action<InventoryModel> change, string what) => Do(what, status =>
        {
            var inventoryModel = new InventoryModel(status.Save!);
            change(inventoryModel);
            status.Collectables = inventoryModel.Shells;
            status.Outfits = Enumerable.Range(0, InventoryModel.Hats).Sum(hat => inventoryModel.Count($"hat-{hat}"));
        });

        private void Do(string what, Action<ProfileStatus> change) => Progress.Change(status =>
        {
            // Crowns from before the first save are not real progress, so reset them.
            if (status.Save is null) status.Crowns = 0;
            status.Save ??= new Save();
            status.Save.SetSaveEntityData(Story, $"{StoryOf(status)}{what}; ");
            change(status);
            status.PlayTime++;
        });

        public override Task<IProfilePlaySession?> Start()
        {
            storage = new ProfileDataStorage(Profile.Id,
                new ObjectFileStorer(syncTestDevice.Serializer, syncTestDevice.Folder, StorageUtility.GetProfileSavePath(Profile.Id), syncTestDevice.log),
                syncTestDevice.log);
            syncTestDevice.Storages.Add(storage);
            Progress = new ProfileStatusManager(storage);
            Progress.Start();
            // A parent may change a setting on a new device before the child has any progress.
            if (!storage.HasKey(ProfileStatusManager.StorageKey)) Progress.Change(status => status.AssistMode = true);
            Setup();
            return Task.FromResult(PlaySession);
        }

        public override async Task<IProfilePlaySession?> Reload()
        {
            // The game keeps running and saving until the transition covers the screen.
            Earn(0, 0, "reload");
            syncTestDevice.IsReloading = true;
            try
            {
                await Quit();
                // As in the game, a slow cloud delays the start for 5 seconds at most.
                using var end = new CancellationTokenSource();
                var work = syncTestDevice.Sync.TrySynchronize(Profile, end.Token);
                await Until(() => work.IsCompleted, 5);
                end.Cancel();
                await work;
                return await Start();
            }
            finally
            {
                syncTestDevice.IsReloading = false;
            }
        }

        public override Task<IProfilePlaySession?> Quit()
        {
            // As in the game, the last write happens after the session has ended.
            PlaySession?.End();
            if (storage is not null) syncTestDevice.Storages.Remove(storage);
            storage = null;
            return TearDown();
        }
    }
}
