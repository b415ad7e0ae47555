namespace Pawnhollow.Sync;

/// <summary>Settings of <see cref="ProfileSyncStorageOnResume"/>, in seconds.</summary>
public sealed record ProfileSyncStorageOnResumeSettings
{
    /// <summary>Time in the background after which the cloud is checked.</summary>
    public int InactivityTimeBeforeTrigger { get; init; } = 5;

    /// <summary>Timeout of each request, since the player has to wait for it.</summary>
    public int Timeout { get; init; } = 20;
}
