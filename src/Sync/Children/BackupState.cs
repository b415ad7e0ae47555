namespace Pawnhollow.Sync;

/// <summary>How safe the progress of a profile is. The state of several profiles is the lowest of theirs.</summary>
public enum BackupState
{
    /// <summary>The cloud does not have all of it.</summary>
    OnlyHere,

    /// <summary>There was no request to the cloud since the start of the game.</summary>
    NotYet,

    OnItsWay,

    /// <summary>The cloud has all of it, or progress that wins against it.</summary>
    Safe,
}
