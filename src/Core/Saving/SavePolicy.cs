namespace Pawnhollow.Core;

/// <summary>When a saver is asked for its record.</summary>
[Flags]
public enum SavePolicy
{
    None = 0,

    /// <summary>When everything is saved.</summary>
    OnRequest = 1,

    /// <summary>When it is switched off.</summary>
    OnDisable = 2,

    OnDestroy = 4,
}
