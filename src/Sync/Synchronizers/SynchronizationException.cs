namespace Pawnhollow.Sync;

/// <summary>Why something here could not be brought in line with the cloud. Nothing is lost by it; the next request tries again.</summary>
public class SynchronizationException(SynchronizationState state, Exception? inner = null)
    : Exception($"A problem occurred while synchronizing state {state}", inner)
{
    /// <summary>From where the work began that has failed.</summary>
    public SynchronizationState State => state;

    /// <summary>How often that was tried again since.</summary>
    public int RecoverAttempts { get; set; }

    /// <summary>Whether a failure goes back to a cause of this kind, however deep it lies.</summary>
    public static bool IsCausedBy<T>(Exception? failure) where T : Exception
    {
        for (; failure is not null; failure = failure.InnerException)
        {
            if (failure is T) return true;
        }
        return false;
    }
}
