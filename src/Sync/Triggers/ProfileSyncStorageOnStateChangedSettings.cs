namespace Pawnhollow.Sync;

/// <summary>How often the progress of a child who plays is sent.</summary>
public sealed record ProfileSyncStorageOnStateChangedSettings
{
    /// <summary>At least so many seconds lie between two requests, as long as the child plays on.</summary>
    public double Interval { get; init; } = 15;
}
