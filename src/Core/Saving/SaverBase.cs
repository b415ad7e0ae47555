namespace Pawnhollow.Core;

/// <summary>
/// A component that saves the state of its object. Does nothing without an id, or in a scene without a <see cref="SaveSystem"/>.
/// </summary>
public abstract class SaverBase : Component, ISaver
{
    [Inject(Optional = true)] private readonly SaveSystem? saveSystem = null;

    public string SaveGuid { get; set; } = "";

    /// <summary>Name of the object's template, or null.</summary>
    public string? Template { get; set; }

    public LoadPolicy LoadPolicy { get; set; } = LoadPolicy.OnRequest;

    public SavePolicy SavePolicy { get; set; } = SavePolicy.OnRequest;

    /// <summary>Whether loading also restores whether the object was active.</summary>
    public bool SaveActiveSelf { get; set; }

    public bool Initialized => SaveGuid.Length > 0;

    public abstract string Save();

    public abstract void Load(string record);

    protected override void OnEnabled()
    {
        if (!Initialized || saveSystem.IfAlive() is not { } system) return;
        if (!system.IsRegistered(this)) system.Register(this);
        else if (LoadPolicy.HasFlag(LoadPolicy.OnEnable)) system.TryLoadEntity(this);
    }

    protected override void OnDisabled()
    {
        if (Initialized && SavePolicy.HasFlag(SavePolicy.OnDisable)) saveSystem.IfAlive()?.TrySaveEntity(this);
    }

    protected override void OnDestroyed()
    {
        if (!Initialized || saveSystem.IfAlive() is not { } system) return;
        if (SavePolicy.HasFlag(SavePolicy.OnDestroy)) system.TrySaveEntity(this);
        system.Unregister(this);
    }
}
