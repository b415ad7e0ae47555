using System.Net;

namespace Pawnhollow.Backend;

/// <summary>The user service has answered, but with an error.</summary>
public sealed class BackendException(HttpStatusCode statusCode, string message, Exception? inner = null)
    : BackendExceptionBase(message, inner)
{
    public HttpStatusCode StatusCode => statusCode;
}
