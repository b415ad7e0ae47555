using System.Diagnostics;

namespace Pawnhollow.Core;

/// <summary>
/// Reads storages when they are added and writes them when they have changed: within a moment, and at once when the game is
/// put away, loses the keyboard or ends.
/// </summary>
public sealed class DataStorageManager(Game game, IEnumerable<IFullDataStorage> storages, DataStorageManagerSettings? settings = null)
    : IDataStorageManager, IStartable, IUpdatable, ILateDisposable
{
    private readonly DataStorageManagerSettings settings = settings ?? new();
    private readonly Dictionary<string, Entry> entries = [];

    /// <summary>The storages that could not be read, of which the log has heard.</summary>
    private readonly HashSet<string> unread = [];
    private bool away;

    public event Action<StorageNotice>? DataModelChanged;

    public event Action<StorageNotice>? DataModelPersisted;

    public void Start()
    {
        game.Scenes.SceneLoaded += SceneLoaded;
        game.Scenes.SceneUnloaded += SceneUnloaded;
        game.Suspended += Paused;
        game.Focused += Focused;
        game.Quitting += Quitting;
        // No frame is due yet, so there is time for files that another program holds.
        foreach (var storage in storages) AddOrSkip(storage, settings.LoadTimeout);
    }

    /// <summary>Writes what has waited for others long enough.</summary>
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
        game.Suspended -= Paused;
        game.Focused -= Focused;
        game.Quitting -= Quitting;
        PersistChanges();
        foreach (var entry in entries.Values) entry.Storage.DataChanged -= entry.Hear;
        entries.Clear();
    }

    /// <summary>Reads a storage and takes care of it under its id, or under what it calls itself. One id has one storage.</summary>
    public void Add(IFullDataStorage storage, string? id = null, bool initialize = true) => Add(storage, id, initialize, 0);

    /// <summary>
    /// A storage whose file is there but can't be reached is never written over it. It goes on from the copy beside the file, until it is
    /// removed.
    /// </summary>
    /// <param name="storage">Is added under what it calls itself.</param>
    /// <param name="timeout">How long a file that another program holds is tried again, in seconds. The frame waits meanwhile.</param>
    public void AddOrSkip(IFullDataStorage storage, double timeout = 0)
    {
        try
        {
            Add(storage, null, true, timeout);
        }
        catch (Exception exception)
        {
            if (unread.Add($"{storage}")) game.Log.Error(exception, $"{storage} could not be read, so it is not written either");
            if (exception is IOException or UnauthorizedAccessException && storage.LeaveAlone()) Add(storage);
        }
    }

    private void Add(IFullDataStorage storage, string? id, bool initialize, double timeout)
    {
        id ??= storage.ToString()!;
        if (entries.TryGetValue(id, out var known))
        {
            if (known.Storage == storage) return;
            throw new ArgumentException($"A storage \"{id}\" is open already, so this one would never be written.", nameof(storage));
        }
        if (initialize) Load(storage, timeout);
        var entry = new Entry(id, storage) { Hear = _ => Changed(id) };
        entries.Add(id, entry);
        storage.DataChanged += entry.Hear;
    }

    public void Remove(IFullDataStorage storage)
    {
        if (entries.Values.FirstOrDefault(entry => entry.Storage == storage) is { } entry) Remove(entry.Id);
    }

    public void Remove(string id)
    {
        if (!entries.TryGetValue(id, out var entry)) return;
        if (entry is { Changed: true, Enabled: true } && settings.PersistOnRemoval) Persist(entry);
        entry.Storage.DataChanged -= entry.Hear;
        entries.Remove(id);
    }

    public bool Contains(IFullDataStorage storage) => entries.Values.Any(entry => entry.Storage == storage);

    public bool Contains(string id) => entries.ContainsKey(id);

    public IFullDataStorage? Get(string id) => entries.GetValueOrDefault(id)?.Storage;

    /// <summary>Empties the storage of that id.</summary>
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

    private void Changed(string id)
    {
        var entry = entries[id];
        if (!entry.Changed) entry.Due = game.Clock.RealTime + settings.PersistWithin;
        entry.Changed = true;
        DataModelChanged.Raise(new StorageNotice(id, entry.Storage));
        // A service that saves because the game is put away may come after this manager, and there may be no further frame.
        if (away && entry.Enabled) Persist(entry);
    }

    private void Persist(Entry entry)
    {
        try
        {
            entry.Storage.SaveSoon();
            entry.Changed = false;
            entry.HasFailed = false;
        }
        catch (Exception exception)
        {
            entry.Due = game.Clock.RealTime + settings.PersistWithin;
            if (!entry.HasFailed) game.Log.Error(exception, $"{entry.Storage} could not be saved, which is tried again");
            entry.HasFailed = true;
            return;
        }
        DataModelPersisted.Raise(new StorageNotice(entry.Id, entry.Storage));
    }

    /// <summary>Without a file, or with one that can't be read and was set aside, the storage stays empty.</summary>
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
                game.Log.Info($"{storage} begins anew: {exception.Message}");
                return;
            }
            catch (Exception exception) when (exception is InvalidOperationException or ArgumentException)
            {
                game.Log.Error(exception, $"{storage} begins anew");
                return;
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException
                && Stopwatch.GetElapsedTime(start).TotalSeconds < timeout)
            {
                // Another program, mostly one that looks for viruses, holds the file for a moment.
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

    private void Paused(bool paused)
    {
        away = paused && settings.PersistOnPause;
        if (away) PersistChanges();
    }

    private void Focused(bool focused)
    {
        if (!focused && settings.PersistOnFocusLost) PersistChanges();
    }

    private void Quitting()
    {
        away = settings.PersistOnQuit;
        if (away) PersistChanges();
    }

    private sealed class Entry(string id, IFullDataStorage storage)
    {
        public string Id => id;
        public IFullDataStorage Storage => storage;
        public required Action<IFullDataStorage> Hear { get; init; }
        public bool Enabled { get; set; } = true;
        public bool Changed { get; set; }

        /// <summary>When it is written at the latest, in the game's real time.</summary>
        public double Due { get; set; }

        public bool HasFailed { get; set; }
    }
}
