namespace Pawnhollow.Core;

/// <summary>
/// Collects the records of all savers in a save, gives them back when loading, and stores the save through <see cref="ISaveSerializer"/>.
/// Bind it in the container of the scene before any saver is created.
/// </summary>
public sealed class SaveSystem : Component
{
    private readonly List<ISaver> savers = [];
    private readonly Dictionary<string, ISaver> saversByGuid = [];

    /// <summary>Savers whose record is not loaded yet. They are not saved, since their initial state would overwrite the progress.</summary>
    private readonly HashSet<ISaver> unloaded = [];

    private Save save = new();
    private bool mustSave;

    [Inject] private readonly ISaveSerializer serializer = null!;

    [Inject(Optional = true)] public SaveSystemSettings Settings { get; set; } = new();

    /// <summary>The records in memory.</summary>
    public Save Records => save;

    private bool IsWorking => Enabled && Settings.Enabled;

    /// <summary>
    /// Collects all records and stores the save. If a saver throws, its old record is kept. During loading, the call is delayed until
    /// loading ends.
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
        serializer.Serialize(save);
        LogStep("Save request successful");
    }

    /// <summary>Reads the stored save and loads all savers with <see cref="LoadPolicy.OnRequest"/> that have a record in it.</summary>
    public void Load()
    {
        if (!IsWorking) return;
        save = serializer.Deserialize();
        var loaded = savers.Where(saver => saver.LoadPolicy.HasFlag(LoadPolicy.OnRequest) && save.ContainsSaveEntity(saver.SaveGuid))
            .ToArray();
        unloaded.UnionWith(loaded);
        foreach (var saver in loaded)
        {
            // Loading one saver may unregister another, so check again.
            if (unloaded.Contains(saver)) TryLoadEntity(saver);
        }
        LogStep("Load request successful");
    }

    public void SaveEntity(ISaver saver) => save.SetSaveEntityData(saver.SaveGuid, saver.Save());

    public bool IsRegistered(ISaver saver) => saversByGuid.GetValueOrDefault(saver.SaveGuid) == saver;

    /// <summary>Includes a saver in all saves. Loads it at once if its policy or that of the system says so.</summary>
    public void Register(ISaver saver)
    {
        if (saversByGuid.TryGetValue(saver.SaveGuid, out var other))
        {
            if (other is not IDestroyable { IsAlive: false })
            {
                Game.Log.Error($"{saver} will not be saved: {other} has the same id, \"{saver.SaveGuid}\". Give each its own.");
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
        MarkLoaded(saver);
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

    /// <summary>
    /// Loads a saver if the save has its record. Keeps a copy of a record that is unreadable, even in part, before it is overwritten.
    /// </summary>
    internal void TryLoadEntity(ISaver saver)
    {
        var hasRecord = save.ContainsSaveEntity(saver.SaveGuid);
        if (Settings.DebugLogMessages) Game.Log.Info($"{(hasRecord ? "Loading" : "No record for")} {saver} ({saver.SaveGuid})");
        if (hasRecord)
        {
            unloaded.Add(saver);
            var record = save.GetSaveEntityData(saver.SaveGuid);
            try
            {
                saver.Load(record);
            }
            catch (Exception exception)
            {
                Game.Log.Error(exception, $"{saver} could not be loaded completely; a copy of its record is kept as {KeepCopy(saver.SaveGuid, record)}");
            }
        }
        MarkLoaded(saver);
    }

    /// <summary>If the stored save can't be read, saving is disabled, so that the save is not overwritten.</summary>
    protected override void OnCreated()
    {
        Game.Suspended += SaveOnPause;
        Game.Quitting += SaveOnQuit;
        if (!Settings.Enabled || !Settings.AutoLoadPolicy.HasFlag(AutoLoadPolicy.OnAwakeLoadPersistentData)) return;
        try
        {
            save = serializer.Deserialize();
            LogStep("Stored save read at the start");
        }
        catch (Exception exception)
        {
            Enabled = false;
            Game.Log.Error(exception, "The stored save could not be read. Nothing will be saved until the next start");
        }
    }

    protected override void OnDestroyed()
    {
        Game.Suspended -= SaveOnPause;
        Game.Quitting -= SaveOnQuit;
        AutoSave(AutoSavePolicy.OnDestroy);
    }

    private void SaveOnPause(bool paused)
    {
        if (paused) AutoSave(AutoSavePolicy.OnApplicationPause);
    }

    private void SaveOnQuit() => AutoSave(AutoSavePolicy.OnApplicationQuit);

    private void AutoSave(AutoSavePolicy moment)
    {
        if (!IsWorking || !Settings.AutoSavePolicy.HasFlag(moment)) return;
        LogStep($"Auto save {moment}");
        Save();
    }

    private void LogStep(string message)
    {
        if (Settings.DebugLogMessages) Game.Log.Info(message);
    }

    private void MarkLoaded(ISaver saver)
    {
        if (unloaded.Remove(saver) && unloaded.Count == 0 && mustSave) Save();
    }

    private string KeepCopy(string guid, string record)
    {
        var number = 1;
        string name;
        while (save.ContainsSaveEntity(name = $"{guid}.unreadable-{number}") && save.GetSaveEntityData(name) != record) number++;
        save.SetSaveEntityData(name, record);
        return name;
    }
}
