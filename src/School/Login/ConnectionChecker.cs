using System.Net.Http;
using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <inheritdoc cref="IConnectionChecker"/>
public sealed class ConnectionChecker(string endpoint, WebRequests web) : IConnectionChecker
{
    public string Endpoint => endpoint;

    /// <summary>A server that answers with an error has answered.</summary>
    public async Task<bool> Ping(CancellationToken token = default)
    {
        // Then the login itself finds out.
        if (endpoint.Length == 0) return true;
        try
        {
            await web.Send(new HttpRequestMessage(HttpMethod.Head, endpoint), token: token);
            return true;
        }
        catch (WebRequestException exception)
        {
            return exception.Failure != WebFailure.Connection;
        }
    }
}
