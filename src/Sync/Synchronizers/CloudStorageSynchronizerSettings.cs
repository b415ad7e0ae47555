namespace Pawnhollow.Sync;

/// <summary>How long a storage is left alone, in milliseconds, and what the log hears of it.</summary>
public sealed record CloudStorageSynchronizerSettings
{
    /// <summary>When it has said that it was asked too often.</summary>
    public int TooManyRequestsPauseDuration { get; init; } = 5000;

    /// <summary>When something is wrong with it.</summary>
    public int BackendIssuePauseDuration { get; init; } = 15000;

    /// <summary>Whether the log hears of each step of all synchronisers, and not only of what goes wrong.</summary>
    public bool IsDebugged { get; init; }
}
