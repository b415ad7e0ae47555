using System.Net;
using System.Net.Http;
using Pawnhollow.Backend;
using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>Checks before a login whether there is a connection.</summary>
public sealed class ConnectionChecker(string endpoint, WebRequests web, OAuthSettings? login = null)
{
    public string Endpoint => endpoint;

    /// <summary>Sends a test request. Returns the connection error, or null if the server has answered, even with an HTTP error.</summary>
    public async Task<Exception?> Ping(CancellationToken token = default) =>
        await Request(endpoint, token) is { Failure: WebFailure.Connection } failure ? failure : null;

    /// <summary>Returns whether a user could sign in now: there is a connection, and both the school and its login page work.</summary>
    public async Task<bool> CanLogIn(CancellationToken token = default)
    {
        var failures = await Task.WhenAll(Request(endpoint, token), Request(login?.AuthorizationEndpoint ?? "", token));
        return !failures.Any(failure => failure is { Failure: WebFailure.Connection } or { StatusCode: >= (int)HttpStatusCode.InternalServerError });
    }

    private async Task<WebRequestException?> Request(string address, CancellationToken token)
    {
        // Without a configured endpoint, don't check: the login itself will fail if there is no connection.
        if (address.Length == 0) return null;
        try
        {
            await web.Send(new HttpRequestMessage(HttpMethod.Head, address), token: token);
            return null;
        }
        catch (WebRequestException exception)
        {
            return exception;
        }
    }
}
