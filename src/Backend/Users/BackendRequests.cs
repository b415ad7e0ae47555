using System.Net;
using System.Net.Http;
using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>Tells the refusals of a service from a missing connection.</summary>
public static class BackendRequests
{
    /// <summary>The text that a service answers.</summary>
    public static async Task<string> AskBackend(this WebRequests web, HttpRequestMessage request, double timeout = 10, CancellationToken token = default)
    {
        try
        {
            return (await web.Send(request, timeout, token: token)).Text;
        }
        catch (WebRequestException exception)
        {
            throw exception.Failure == WebFailure.Connection
                ? new BackendNetworkException($"Network Error: {exception.Message}", exception)
                : new BackendException((HttpStatusCode)exception.StatusCode, exception.Message, exception);
        }
    }
}
