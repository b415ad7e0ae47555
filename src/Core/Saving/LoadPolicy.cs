namespace Pawnhollow.Core;

/// <summary>When a saver gets back what was saved.</summary>
[Flags]
public enum LoadPolicy
{
    None = 0,

    /// <summary>When the whole save is loaded, and as soon as it is there if the save system does so.</summary>
    OnRequest = 1,

    /// <summary>As soon as it is there.</summary>
    OnRegister = 2,

    /// <summary>Each time it is switched on again.</summary>
    OnEnable = 4,
}
