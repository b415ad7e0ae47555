namespace Pawnhollow.Sync;

/// <summary>Why something here could not be brought in line with the cloud. Nothing is lost by it; the next request tries again.</summary>
public class SynchronizationException(SynchronizationState state, Exception? inner = null)
    : ServiceException($"A problem occurred while synchronizing state {state}", inner)
{
    /// <summary>From where the work began that has failed.</summary>
    public SynchronizationState State => state;

    /// <summary>Whether the cloud had all that is here when it last answered, so that nothing is lost by the failure.</summary>
    public bool IsAllSent { get; set; }

    /// <summary>How often that was tried again since.</summary>
    public int RecoverAttempts { get; set; }

    /// <summary>The cause of this kind to which a failure goes back, however deep it lies.</summary>
    public static T? CauseOf<T>(Exception? failure) where T : Exception
    {
        while (failure is not (null or T)) failure = failure.InnerException;
        return failure as T;
    }
}
