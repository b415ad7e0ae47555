namespace Pawnhollow.Sync;

/// <summary>The storage has not answered, or not in time.</summary>
public sealed class CloudStorageNetworkException(string message, Exception? inner = null) : CloudStorageExceptionBase(message, inner), ITransientFailure
{
    public bool IsTimeoutError => Message == "Request timeout";
}
