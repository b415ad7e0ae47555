namespace Pawnhollow.Sync;

/// <summary>When a game looks whether the child has played elsewhere, in seconds.</summary>
public sealed record ProfileSyncStorageOnResumeSettings
{
    /// <summary>How long the game must have been put away.</summary>
    public int InactivityTimeBeforeTrigger { get; init; } = 5;

    /// <summary>How long the child waits for the cloud at most, each time.</summary>
    public int Timeout { get; init; } = 20;
}
