namespace Pawnhollow.Core;

/// <summary>Stands on an object whose state must last. Without an identifier, or in a scene that saves nothing, it rests.</summary>
public abstract class SaverBase : Component, ISaver
{
    [Inject(Optional = true)] private readonly SaveSystem? saveSystem = null;

    public string SaveGuid { get; set; } = "";

    /// <summary>From which template its object was made, if from any.</summary>
    public string? Template { get; set; }

    /// <summary>What that template called it, whatever it is called now.</summary>
    public string? TemplateName { get; set; }

    public LoadPolicy LoadPolicy { get; set; } = LoadPolicy.OnRequest;

    public SavePolicy SavePolicy { get; set; } = SavePolicy.OnRequest;

    /// <summary>Whether loading also wakes the object or puts it to sleep, as it was.</summary>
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
