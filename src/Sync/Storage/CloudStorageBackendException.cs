using System.Net;

namespace Pawnhollow.Sync;

/// <summary>The storage has sent an error response, or would do so: some requests fail before they are sent.</summary>
public sealed class CloudStorageBackendException(HttpStatusCode statusCode, string message, Exception? inner = null)
    : CloudStorageExceptionBase(message, inner)
{
    public HttpStatusCode StatusCode => statusCode;

    /// <summary>
    /// Whether the storage itself reports that the file does not exist. A 404 with a web page comes from a gateway, and proves nothing.
    /// </summary>
    public bool HasFoundNothing => statusCode == HttpStatusCode.NotFound && InnerException is not WebRequestException { IsPage: true };
}
