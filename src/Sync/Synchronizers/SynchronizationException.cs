namespace Pawnhollow.Sync;

/// <summary>The reason why a synchronisation has failed. No data is lost; the next request tries again.</summary>
public class SynchronizationException(SynchronizationState state, Exception? inner = null)
    : ServiceException($"A problem occurred while synchronizing state {state}", inner)
{
    /// <summary>The state from which the failed request started.</summary>
    public SynchronizationState State => state;

    /// <summary>
    /// Whether the cloud had all local data when it last answered, so that the failure can't cost anything. False if that is unknown.
    /// </summary>
    public bool IsAllSent { get; set; }

    /// <summary>Number of retries since the first failure.</summary>
    public int RecoverAttempts { get; set; }

    /// <summary>
    /// The exception itself if it is a <typeparamref name="T"/>, else the first one in its chain of inner exceptions, or null.
    /// </summary>
    public static T? CauseOf<T>(Exception? failure) where T : Exception
    {
        while (failure is not (null or T)) failure = failure.InnerException;
        return failure as T;
    }
}
