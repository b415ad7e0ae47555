namespace Pawnhollow.Core;

/// <summary>When everything is saved without anybody asking.</summary>
[Flags]
public enum AutoSavePolicy
{
    None = 0,

    /// <summary>When the save system goes, mostly with its scene.</summary>
    OnDestroy = 1,

    OnApplicationPause = 2,

    OnApplicationQuit = 4,
}
