namespace Pawnhollow.Sync;

/// <summary>Settings of <see cref="ProfileSyncStorageOnResume"/>, in seconds.</summary>
public sealed record ProfileSyncStorageOnResumeSettings
{
    /// <summary>Minimum time in the background before the cloud is checked on return, in seconds.</summary>
    public int InactivityTimeBeforeTrigger { get; init; } = 5;

    /// <summary>Timeout of each request, in seconds. The player has to wait for it.</summary>
    public int Timeout { get; init; } = 5;
}
