using System.Net;

namespace Pawnhollow.Sync;

/// <summary>The storage has answered, but with an error.</summary>
public sealed class CloudStorageBackendException(HttpStatusCode statusCode, string message, Exception? inner = null)
    : CloudStorageExceptionBase(message, inner)
{
    public HttpStatusCode StatusCode => statusCode;
}
