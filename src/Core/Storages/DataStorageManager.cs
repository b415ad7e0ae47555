using System.Diagnostics;

namespace Pawnhollow.Core;

/// <summary>
/// Loads storages when they are added and saves them after changes: within a moment, and at once when the game is suspended, loses the
/// focus or ends.
/// </summary>
public sealed class DataStorageManager(Game game, IEnumerable<IAppDataStorage> storages, DataStorageManagerSettings? settings = null)
    : IDataStorageManager, IStartable, IUpdatable, ILateDisposable
{
    /// <summary>Delay between a change and saving it, in seconds. Changes within that time are saved together.</summary>
    private const double SaveDelay = 1;

    private readonly DataStorageManagerSettings settings = settings ?? new();
    private readonly Dictionary<string, Entry> entries = [];

    /// <summary>Unreadable storages whose error has been logged already.</summary>
    private readonly HashSet<string> loggedFailures = [];
    private bool isLeaving;

    public event Action<StorageNotice>? DataModelChanged;

    public event Action<StorageNotice>? DataModelPersisted;

    public void Start()
    {
        game.Scenes.SceneLoaded += SceneLoaded;
        game.Scenes.SceneUnloaded += SceneUnloaded;
        game.Suspended += OnSuspended;
        game.Focused += OnFocused;
        game.Quitting += OnQuitting;
        // No frame is waiting yet, so there is time to retry files that another program has locked.
        foreach (var storage in storages) AddOrSkip(storage, settings.LoadTimeout);
    }

    /// <summary>Saves all changes as soon as the delay of one of them has passed.</summary>
    public void Update()
    {
        foreach (var entry in entries.Values)
        {
            if (!entry.Changed || !entry.Enabled || game.Clock.RealTime < entry.Due) continue;
            PersistChanges();
            return;
        }
    }

    public void LateDispose()
    {
        game.Scenes.SceneLoaded -= SceneLoaded;
        game.Scenes.SceneUnloaded -= SceneUnloaded;
        game.Suspended -= OnSuspended;
        game.Focused -= OnFocused;
        game.Quitting -= OnQuitting;
        PersistChanges();
        foreach (var entry in entries.Values) entry.Storage.DataChanged -= entry.Handler;
        entries.Clear();
    }

    /// <summary>
    /// Loads a storage and manages it under `id`, by default its `ToString()`. Throws if that id has another storage already.
    /// </summary>
    public void Add(IFullDataStorage storage, string? id = null, bool initialize = true) => Add(storage, id, initialize, 0);

    /// <summary>
    /// Adds a storage without throwing. If its file exists but is unavailable, it starts from the backup. That file is never overwritten,
    /// so changes last only until the game ends.
    /// </summary>
    /// <param name="storage">Its `ToString()` is the id.</param>
    /// <param name="timeout">Seconds for retrying a file that another program has locked. This blocks the frame.</param>
    public void AddOrSkip(IFullDataStorage storage, double timeout = 0)
    {
        try
        {
            Add(storage, null, true, timeout);
        }
        catch (Exception exception)
        {
            if (loggedFailures.Add($"{storage}")) game.Log.Error(exception, $"{storage} could not be read. Its backup is used, if there is one");
            if (exception is IOException or UnauthorizedAccessException && storage.ProtectFile()) Add(storage);
        }
    }

    private void Add(IFullDataStorage storage, string? id, bool initialize, double timeout)
    {
        id ??= storage.ToString()!;
        if (entries.TryGetValue(id, out var known))
        {
            if (known.Storage == storage) return;
            throw new ArgumentException($"A storage \"{id}\" is already open, so this one would never be saved.", nameof(storage));
        }
        if (initialize) Load(storage, timeout);
        var entry = new Entry(id, storage) { Handler = _ => OnDataChanged(id) };
        entries.Add(id, entry);
        storage.DataChanged += entry.Handler;
    }

    public void Remove(IFullDataStorage storage)
    {
        if (entries.Values.FirstOrDefault(entry => entry.Storage == storage) is { } entry) Remove(entry.Id);
    }

    public void Remove(string id)
    {
        if (!entries.TryGetValue(id, out var entry)) return;
        if (entry is { Changed: true, Enabled: true } && settings.PersistOnRemoval) Persist(entry);
        LogStep("Removed", entry);
        entry.Storage.DataChanged -= entry.Handler;
        entries.Remove(id);
    }

    public bool Contains(IFullDataStorage storage) => entries.Values.Any(entry => entry.Storage == storage);

    public bool Contains(string id) => entries.ContainsKey(id);

    public IFullDataStorage? Get(string id) => entries.GetValueOrDefault(id)?.Storage;

    /// <summary>Deletes all values of the storage.</summary>
    public void Clear(string id) => Get(id)?.DeleteAll();

    public bool IsDirty(string id) => entries.GetValueOrDefault(id) is { Changed: true };

    public void SetDirty(string id, bool dirty)
    {
        if (entries.TryGetValue(id, out var entry)) entry.Changed = dirty;
    }

    public void SetEnabled(string id, bool enabled)
    {
        if (entries.TryGetValue(id, out var entry)) entry.Enabled = enabled;
    }

    public void PersistChanges()
    {
        foreach (var entry in entries.Values.ToArray())
        {
            if (entry is { Changed: true, Enabled: true }) Persist(entry);
        }
    }

    private void OnDataChanged(string id)
    {
        var entry = entries[id];
        if (!entry.Changed) entry.Due = game.Clock.RealTime + SaveDelay;
        entry.Changed = true;
        LogStep("Changed", entry);
        DataModelChanged.Raise(new StorageNotice(id, entry.Storage));
        // Another service may save after this manager has done so, and there may be no further frame.
        if (isLeaving && entry.Enabled) Persist(entry);
    }

    private void Persist(Entry entry)
    {
        try
        {
            entry.Storage.SaveSoon();
            entry.Changed = false;
            entry.HasFailed = false;
            LogStep("Saved", entry);
        }
        catch (Exception exception)
        {
            entry.Due = game.Clock.RealTime + SaveDelay;
            if (!entry.HasFailed) game.Log.Error(exception, $"{entry.Storage} could not be saved. Trying again");
            entry.HasFailed = true;
            return;
        }
        DataModelPersisted.Raise(new StorageNotice(entry.Id, entry.Storage));
    }

    private void LogStep(string step, Entry entry)
    {
        if (settings.DebugLogMessages) game.Log.Info($"{nameof(DataStorageManager)}: {step} {entry.Storage}");
    }

    /// <summary>Without a file, or with an unreadable one, which was set aside, the storage stays empty.</summary>
    private void Load(IFullDataStorage storage, double timeout)
    {
        var start = Stopwatch.GetTimestamp();
        while (true)
        {
            try
            {
                storage.Load();
                return;
            }
            catch (Exception exception) when (exception is FileNotFoundException or DirectoryNotFoundException)
            {
                game.Log.Info($"{storage} starts empty: {exception.Message}");
                return;
            }
            catch (Exception exception) when (exception is InvalidOperationException or ArgumentException)
            {
                game.Log.Error(exception, $"{storage} is unreadable and starts empty");
                return;
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException
                && Stopwatch.GetElapsedTime(start).TotalSeconds < timeout)
            {
                // Another program, usually a virus scanner, has locked the file for a moment.
                Thread.Sleep(50);
            }
        }
    }

    private void SceneLoaded(Scene scene)
    {
        if (settings.PersistOnLoadedScenes.Contains(scene.Name)) PersistChanges();
    }

    private void SceneUnloaded(Scene scene)
    {
        if (settings.PersistOnUnloadedScenes.Contains(scene.Name)) PersistChanges();
    }

    private void OnSuspended(bool paused)
    {
        isLeaving = paused && settings.PersistOnPause;
        if (isLeaving) PersistChanges();
    }

    private void OnFocused(bool focused)
    {
        if (!focused && settings.PersistOnFocusLost) PersistChanges();
    }

    private void OnQuitting()
    {
        isLeaving = settings.PersistOnQuit;
        if (isLeaving) PersistChanges();
    }

    private sealed class Entry(string id, IFullDataStorage storage)
    {
        public string Id => id;
        public IFullDataStorage Storage => storage;
        public required Action<IFullDataStorage> Handler { get; init; }
        public bool Enabled { get; set; } = true;
        public bool Changed { get; set; }

        /// <summary>The time at which the changes are saved at the latest, in the game's real time.</summary>
        public double Due { get; set; }

        public bool HasFailed { get; set; }
    }
}
