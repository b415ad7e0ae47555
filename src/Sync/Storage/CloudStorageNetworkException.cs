namespace Pawnhollow.Sync;

/// <summary>No complete response came from the storage, or not in time.</summary>
public sealed class CloudStorageNetworkException(string message, Exception? inner = null) : CloudStorageExceptionBase(message, inner), ITransientFailure
{
    public bool IsTimeoutError => Message == "Request timeout";
}
