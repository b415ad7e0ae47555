namespace Pawnhollow.Core;

/// <summary>When a <see cref="SaveSystem"/> saves automatically.</summary>
[Flags]
public enum AutoSavePolicy
{
    None = 0,

    /// <summary>When the save system is destroyed, usually with its scene.</summary>
    OnDestroy = 1,

    OnApplicationPause = 2,

    OnApplicationQuit = 4,
}
