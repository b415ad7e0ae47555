namespace Pawnhollow.Shelf;

/// <summary>Deployment environment of a storage.</summary>
public enum StagingPhase
{
    /// <summary>Runs on this machine.</summary>
    Local = 0,

    Development = 1,

    Production = 2,
}
