using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>Checks before a login whether there is a connection.</summary>
public sealed class ConnectionChecker(string endpoint, WebRequests web)
{
    public string Endpoint => endpoint;

    /// <summary>Sends a test request. Returns the connection error, or null if the server has answered, even with an HTTP error.</summary>
    public async Task<Exception?> Ping(CancellationToken token = default)
    {
        // Without services there is nothing to reach.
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
