namespace Pawnhollow.Core;

/// <summary>What is loaded without anybody asking.</summary>
[Flags]
public enum AutoLoadPolicy
{
    None = 0,

    /// <summary>The stored save is fetched when the save system is created.</summary>
    OnAwakeLoadPersistentData = 1,

    /// <summary>Savers that are loaded on request are also loaded as soon as they are there.</summary>
    OnRegisterLoadEntity = 2,
}
