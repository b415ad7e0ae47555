namespace Pawnhollow.Sync;

/// <summary>Pauses after errors of the storage, in milliseconds, and how much is logged.</summary>
public sealed record CloudStorageSynchronizerSettings
{
    /// <summary>Pause after status 429 (too many requests), in milliseconds.</summary>
    public int TooManyRequestsPauseDuration { get; init; } = 5000;

    /// <summary>Pause after a server error, such as status 503, in milliseconds.</summary>
    public int BackendIssuePauseDuration { get; init; } = 15000;

    /// <summary>Whether each step of all synchronisers is logged, and not only errors.</summary>
    public bool IsDebugged { get; init; }
}
