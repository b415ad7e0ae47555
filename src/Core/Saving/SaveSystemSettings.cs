namespace Pawnhollow.Core;

/// <summary>How a <see cref="SaveSystem"/> works. One object is shared by all who need it, so it can be switched while playing.</summary>
public sealed class SaveSystemSettings
{
    /// <summary>Off, nothing is saved and nothing is loaded.</summary>
    public bool Enabled { get; set; } = true;

    public AutoSavePolicy AutoSavePolicy { get; set; } = AutoSavePolicy.OnApplicationQuit;

    public AutoLoadPolicy AutoLoadPolicy { get; set; } = AutoLoadPolicy.OnAwakeLoadPersistentData | AutoLoadPolicy.OnRegisterLoadEntity;
}
