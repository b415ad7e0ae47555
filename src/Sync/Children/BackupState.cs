namespace Pawnhollow.Sync;

/// <summary>How safe the progress of a profile is. For several profiles, the lowest of their states counts.</summary>
public enum BackupState
{
    /// <summary>The cloud does not have all of it.</summary>
    NotUploaded,

    /// <summary>No request to the cloud has ended since the start of the game.</summary>
    Unknown,

    /// <summary>A request to the cloud is running, or new progress waits for the next one.</summary>
    InProgress,

    /// <summary>The cloud has all of it, or progress that wins against it.</summary>
    Safe,
}
