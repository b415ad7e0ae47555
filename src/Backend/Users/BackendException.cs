using System.Net;
using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>A service responded with an error.</summary>
public sealed class BackendException(HttpStatusCode statusCode, string message, Exception? inner = null)
    : BackendExceptionBase(message, inner)
{
    public HttpStatusCode StatusCode => statusCode;

    /// <summary>
    /// Whether the service itself reports that the item does not exist. An HTML error page, such as that of a gateway, does not count.
    /// </summary>
    public bool HasFoundNothing => statusCode is HttpStatusCode.NotFound or HttpStatusCode.Gone && InnerException is not WebRequestException { IsPage: true };
}
