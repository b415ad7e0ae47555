using System.Net;

namespace Pawnhollow.Sync;

/// <summary>The storage has answered, but with an error.</summary>
public sealed class CloudStorageBackendException(HttpStatusCode statusCode, string message, Exception? inner = null)
    : CloudStorageExceptionBase(message, inner)
{
    public HttpStatusCode StatusCode => statusCode;

    /// <summary>Whether the storage itself says that there is no such file. A gateway that knows no way to it answers with a page.</summary>
    public bool HasFoundNothing => statusCode == HttpStatusCode.NotFound && InnerException is not WebRequestException { IsPage: true };
}
