using System.Net.Http;
using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>Finds out before a login whether there is a connection at all.</summary>
public sealed class ConnectionChecker(string endpoint, WebRequests web)
{
    public string Endpoint => endpoint;

    /// <summary>What stands in the way; null when nothing does. A server that answers with an error has answered.</summary>
    public async Task<Exception?> Ping(CancellationToken token = default)
    {
        // Then the login itself finds out.
        if (endpoint.Length == 0) return null;
        try
        {
            await web.Send(new HttpRequestMessage(HttpMethod.Head, endpoint), token: token);
            return null;
        }
        catch (WebRequestException exception)
        {
            return exception.Failure == WebFailure.Connection ? exception : null;
        }
    }
}
