namespace Pawnhollow.Core;

/// <summary>Stands on an object whose state must last. Without an identifier it takes no part in saving.</summary>
public abstract class SaverBase : Component, ISaver
{
    [Inject] private readonly SaveSystem saveSystem = null!;

    public string SaveGuid { get; set; } = "";

    public LoadPolicy LoadPolicy { get; set; } = LoadPolicy.OnRequest;

    public SavePolicy SavePolicy { get; set; } = SavePolicy.OnRequest;

    /// <summary>Whether loading also wakes the object or puts it to sleep, as it was.</summary>
    public bool SaveActiveSelf { get; set; }

    public bool Initialized => SaveGuid.Length > 0;

    public abstract string Save();

    public abstract void Load(string record);

    protected override void SwitchedOn()
    {
        if (!Initialized || !saveSystem.IsAlive) return;
        if (!saveSystem.IsRegistered(this)) saveSystem.Register(this);
        else if (LoadPolicy.HasFlag(LoadPolicy.OnEnable)) saveSystem.TryLoadEntity(this);
    }

    protected override void SwitchedOff()
    {
        if (Initialized && saveSystem.IsAlive && SavePolicy.HasFlag(SavePolicy.OnDisable)) saveSystem.TrySaveEntity(this);
    }

    protected override void Destroyed()
    {
        if (!Initialized || !saveSystem.IsAlive) return;
        if (SavePolicy.HasFlag(SavePolicy.OnDestroy)) saveSystem.TrySaveEntity(this);
        saveSystem.Unregister(this);
    }
}
