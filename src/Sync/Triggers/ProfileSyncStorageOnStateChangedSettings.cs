namespace Pawnhollow.Sync;

/// <summary>Settings of <see cref="ProfileSyncStorageOnStateChanged"/>.</summary>
public sealed record ProfileSyncStorageOnStateChangedSettings
{
    /// <summary>Minimum time between two uploads while the profile is playing, in seconds.</summary>
    public double Interval { get; init; } = 15;
}
