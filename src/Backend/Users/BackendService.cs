using System.Net;
using System.Net.Http.Headers;
using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>Base class for clients of the school's user service. Sends requests with the token of the signed-in user.</summary>
public abstract class BackendService(string endPoint, WebRequests web) : IAuthenticable
{
    private static readonly MediaTypeHeaderValue Json = new("application/json");

    public string EndPoint => endPoint;

    public IAuthenticator? Authenticator { get; set; }

    /// <summary>Timeout in seconds for requests that change nothing.</summary>
    public double Timeout { get; set; } = 10;

    /// <summary>Sends a request and returns the response text.</summary>
    protected async Task<string> Ask(HttpMethod method, string? body, CancellationToken token, params string[] route)
    {
        var headers = this.Authenticate();
        var request = new HttpRequestMessage(method, BackendRequests.Route($"{endPoint}/api/v2", route));
        foreach (var (name, value) in headers) request.Headers.TryAddWithoutValidation(name, value);
        if (body is not null) request.Content = new StringContent(body, Json);
        return await web.AskBackend(request, BackendRequests.TimeoutFor(method, Timeout), token);
    }

    /// <summary>
    /// Sends a request and deserializes the response as <typeparamref name="T"/>; the response can't choose another type. An empty response
    /// counts as "not found".
    /// </summary>
    protected async Task<T> Ask<T>(HttpMethod method, string? body, CancellationToken token, params string[] route) =>
        ServiceAnswer.Find<T>(await Ask(method, body, token, route))
            ?? throw new BackendException(HttpStatusCode.NotFound, $"The response of the user service is empty. Expected: {typeof(T).Name}.");
}
