namespace Pawnhollow.Sync;

/// <summary>The storage has not done what was asked.</summary>
public abstract class CloudStorageExceptionBase(string message, Exception? inner = null) : ServiceException(message, inner)
{
    /// <summary>How the request has failed, if there was one.</summary>
    public WebRequestException? WebRequestException => InnerException as WebRequestException;
}
