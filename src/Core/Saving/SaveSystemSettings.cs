namespace Pawnhollow.Core;

/// <summary>Settings of a <see cref="SaveSystem"/>. The object is shared, so changes take effect during play.</summary>
public sealed class SaveSystemSettings
{
    /// <summary>If false, nothing is saved or loaded.</summary>
    public bool Enabled { get; set; } = true;

    /// <summary>Logs each save and each load, to find out why progress is missing.</summary>
    public bool DebugLogMessages { get; set; }

    public AutoSavePolicy AutoSavePolicy { get; set; } = AutoSavePolicy.OnApplicationQuit;

    public AutoLoadPolicy AutoLoadPolicy { get; set; } = AutoLoadPolicy.OnAwakeLoadPersistentData | AutoLoadPolicy.OnRegisterLoadEntity;
}
