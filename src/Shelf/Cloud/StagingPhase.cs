namespace Pawnhollow.Shelf;

/// <summary>How far a storage has got on its way to those who play.</summary>
public enum StagingPhase
{
    /// <summary>It runs on this machine.</summary>
    Local = 0,

    Development = 1,

    Production = 2,
}
