namespace Pawnhollow.Core;

/// <summary>
/// Moves the records of all savers into the current save and back, and hands that save to the service that keeps it. Bind it in the
/// container of its scene before the savers come.
/// </summary>
public sealed class SaveSystem : Component
{
    private readonly List<ISaver> savers = [];
    private readonly Dictionary<string, ISaver> saversByGuid = [];

    /// <summary>
    /// Savers that have not been given their record yet. Until then they save nothing, since their state is not that of the child.
    /// </summary>
    private readonly HashSet<ISaver> unloaded = [];

    private Save save = new();
    private bool mustSave;

    [Inject] private readonly ISaveSerializer persister = null!;

    [Inject(Optional = true)] public SaveSystemSettings Settings { get; set; } = new();

    private bool IsWorking => Enabled && Settings.Enabled;

    /// <summary>
    /// Asks every saver for its record and hands the save on. A saver that fails keeps its old record. A caller that asks while the
    /// world is being loaded is heard when that is done.
    /// </summary>
    public void Save()
    {
        if (!IsWorking) return;
        mustSave = unloaded.Count > 0;
        if (mustSave) return;
        foreach (var saver in savers.ToArray())
        {
            if (saver.SavePolicy.HasFlag(SavePolicy.OnRequest)) TrySaveEntity(saver);
            Game.Display.RefreshCover();
        }
        persister.Serialize(save);
    }

    /// <summary>Fetches the stored save and gives every saver its record.</summary>
    public void Load()
    {
        if (!IsWorking) return;
        save = persister.Deserialize();
        var loaded = savers.Where(saver => saver.LoadPolicy.HasFlag(LoadPolicy.OnRequest) && save.ContainsSaveEntity(saver.SaveGuid))
            .ToArray();
        unloaded.UnionWith(loaded);
        foreach (var saver in loaded)
        {
            // One that is loaded can do away with another.
            if (unloaded.Contains(saver)) TryLoadEntity(saver);
        }
    }

    public void SaveEntity(ISaver saver) => save.SetSaveEntityData(saver.SaveGuid, saver.Save());

    /// <summary>Fails when the save holds no record for it.</summary>
    public void LoadEntity(ISaver saver) => saver.Load(save.GetSaveEntityData(saver.SaveGuid));

    public void ClearEntity(ISaver saver) => save.ClearSaveEntityData(saver.SaveGuid);

    /// <summary>Forgets all records, but not what is stored.</summary>
    public void ClearRuntimeSave() => save.Clear();

    public void ClearRuntimeAndPersistentSave()
    {
        save.Clear();
        persister.Serialize(save);
    }

    /// <summary>Stores an empty save; the records in memory come back with the next <see cref="Save"/>.</summary>
    public void ClearPersistentSave() => persister.Serialize(new Save());

    public bool IsRegistered(ISaver saver) => saversByGuid.GetValueOrDefault(saver.SaveGuid) == saver;

    /// <summary>From now on it is saved. It is loaded at once where its policy or that of the system says so.</summary>
    public void Register(ISaver saver)
    {
        if (saversByGuid.TryGetValue(saver.SaveGuid, out var other))
        {
            if (other is not IDestroyable { IsAlive: false })
            {
                Game.Log.Error($"{saver} is not saved: {other} has the same identifier, \"{saver.SaveGuid}\". Give each its own.");
                return;
            }
            Unregister(other);
        }
        savers.Add(saver);
        saversByGuid.Add(saver.SaveGuid, saver);
        var atOnce = saver.LoadPolicy.HasFlag(LoadPolicy.OnRegister) || saver.LoadPolicy.HasFlag(LoadPolicy.OnEnable)
            || saver.LoadPolicy.HasFlag(LoadPolicy.OnRequest) && Settings.AutoLoadPolicy.HasFlag(AutoLoadPolicy.OnRegisterLoadEntity);
        if (Settings.Enabled && atOnce) TryLoadEntity(saver);
    }

    public void Unregister(ISaver saver)
    {
        if (savers.Remove(saver)) saversByGuid.Remove(saver.SaveGuid);
        Loaded(saver);
    }

    internal void TrySaveEntity(ISaver saver)
    {
        if (unloaded.Contains(saver)) return;
        try
        {
            SaveEntity(saver);
        }
        catch (Exception exception)
        {
            Game.Log.Error(exception, $"{saver} ({saver.SaveGuid}) could not be saved and keeps its old record");
        }
    }

    /// <summary>Loads a saver if the save holds its record. One that can't be read, or not whole, is kept beside the new one.</summary>
    internal void TryLoadEntity(ISaver saver)
    {
        if (save.ContainsSaveEntity(saver.SaveGuid))
        {
            unloaded.Add(saver);
            var record = save.GetSaveEntityData(saver.SaveGuid);
            try
            {
                saver.Load(record);
            }
            catch (Exception exception)
            {
                Game.Log.Error(exception, $"{saver} could not be loaded whole; its record is kept as {KeepAside(saver.SaveGuid, record)}");
            }
        }
        Loaded(saver);
    }

    /// <summary>When the stored save can't be fetched, nothing is saved over it.</summary>
    protected override void OnCreated()
    {
        Game.Suspended += SaveOnPause;
        Game.Quitting += SaveOnQuit;
        if (!Settings.Enabled || !Settings.AutoLoadPolicy.HasFlag(AutoLoadPolicy.OnAwakeLoadPersistentData)) return;
        try
        {
            save = persister.Deserialize();
        }
        catch (Exception exception)
        {
            Enabled = false;
            Game.Log.Error(exception, "The stored save could not be fetched, so nothing is saved until the next start");
        }
    }

    protected override void OnDestroyed()
    {
        Game.Suspended -= SaveOnPause;
        Game.Quitting -= SaveOnQuit;
        if (Settings.AutoSavePolicy.HasFlag(AutoSavePolicy.OnDestroy)) Save();
    }

    private void SaveOnPause(bool paused)
    {
        if (paused && Settings.AutoSavePolicy.HasFlag(AutoSavePolicy.OnApplicationPause)) Save();
    }

    private void SaveOnQuit()
    {
        if (Settings.AutoSavePolicy.HasFlag(AutoSavePolicy.OnApplicationQuit)) Save();
    }

    private void Loaded(ISaver saver)
    {
        if (unloaded.Remove(saver) && unloaded.Count == 0 && mustSave) Save();
    }

    private string KeepAside(string guid, string record)
    {
        var number = 1;
        string name;
        while (save.ContainsSaveEntity(name = $"{guid}.unreadable-{number}") && save.GetSaveEntityData(name) != record) number++;
        save.SetSaveEntityData(name, record);
        return name;
    }
}
