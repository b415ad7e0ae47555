namespace Pawnhollow.Core;

/// <summary>When the record of a saver is updated.</summary>
[Flags]
public enum SavePolicy
{
    None = 0,

    /// <summary>When the save system saves everything.</summary>
    OnRequest = 1,

    /// <summary>When the saver is disabled.</summary>
    OnDisable = 2,

    OnDestroy = 4,
}
