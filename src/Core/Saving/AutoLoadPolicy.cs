namespace Pawnhollow.Core;

/// <summary>What a <see cref="SaveSystem"/> loads automatically.</summary>
[Flags]
public enum AutoLoadPolicy
{
    None = 0,

    /// <summary>Reads the stored save when the save system is created.</summary>
    OnAwakeLoadPersistentData = 1,

    /// <summary>Also loads savers with <see cref="LoadPolicy.OnRequest"/> as soon as they register.</summary>
    OnRegisterLoadEntity = 2,
}
