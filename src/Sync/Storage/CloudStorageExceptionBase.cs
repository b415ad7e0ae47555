namespace Pawnhollow.Sync;

/// <summary>Base class for errors of the storage.</summary>
public abstract class CloudStorageExceptionBase(string message, Exception? inner = null) : ServiceException(message, inner)
{
    /// <summary>The error of the web request, or null if there was none.</summary>
    public WebRequestException? WebRequestException => InnerException as WebRequestException;
}
