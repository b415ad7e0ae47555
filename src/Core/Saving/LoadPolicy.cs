namespace Pawnhollow.Core;

/// <summary>When a saver loads its record.</summary>
[Flags]
public enum LoadPolicy
{
    None = 0,

    /// <summary>
    /// When the whole save is loaded. Also when the saver registers, with <see cref="AutoLoadPolicy.OnRegisterLoadEntity"/>.
    /// </summary>
    OnRequest = 1,

    /// <summary>When the saver registers.</summary>
    OnRegister = 2,

    /// <summary>Each time the saver is enabled.</summary>
    OnEnable = 4,
}
