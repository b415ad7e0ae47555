namespace Pawnhollow.Sync;

/// <summary>How safe the progress of a profile is. For several profiles, the lowest of their states counts.</summary>
public enum BackupState
{
    /// <summary>The cloud does not have all of it.</summary>
    NotUploaded,

    /// <summary>There was no request to the cloud since the start of the game.</summary>
    Unknown,

    /// <summary>Progress is being uploaded, or waits for the next upload.</summary>
    InProgress,

    /// <summary>The cloud has all of it, or progress that wins against it.</summary>
    Safe,
}
