using System.Net;
using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>The user service has answered, but with an error.</summary>
public sealed class BackendException(HttpStatusCode statusCode, string message, Exception? inner = null)
    : BackendExceptionBase(message, inner)
{
    public HttpStatusCode StatusCode => statusCode;

    /// <summary>Whether the service itself says that there is no such thing. A page for people, such as that of a gateway, says nothing about it.</summary>
    public bool HasFoundNothing => statusCode is HttpStatusCode.NotFound or HttpStatusCode.Gone && InnerException is not WebRequestException { IsPage: true };
}
