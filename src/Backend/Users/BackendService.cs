using System.Net;
using System.Net.Http;
using System.Net.Http.Headers;
using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>Asks the user service in the name of the user who is signed in.</summary>
public abstract class BackendService(string endPoint, WebRequests web) : IAuthenticable
{
    private static readonly MediaTypeHeaderValue Json = new("application/json");

    public string EndPoint => endPoint;

    public IAuthenticator? Authenticator { get; set; }

    /// <summary>How long an answer may take, in seconds, when nothing is changed.</summary>
    public double Timeout { get; set; } = 10;

    /// <summary>The text that the service answers.</summary>
    protected async Task<string> Ask(HttpMethod method, string? body, CancellationToken token, params string[] route)
    {
        var headers = this.Authenticate();
        var request = new HttpRequestMessage(method, BackendRequests.Route($"{endPoint}/api/v2", route));
        foreach (var (name, value) in headers) request.Headers.TryAddWithoutValidation(name, value);
        if (body is not null) request.Content = new StringContent(body, Json);
        return await web.AskBackend(request, BackendRequests.TimeoutFor(method, Timeout), token);
    }

    /// <summary>
    /// The same, read as a record. What a server says never decides which kinds of objects are made. One that answers nothing has found nothing.
    /// </summary>
    protected async Task<T> Ask<T>(HttpMethod method, string? body, CancellationToken token, params string[] route) =>
        ServiceAnswer.Find<T>(await Ask(method, body, token, route))
            ?? throw new BackendException(HttpStatusCode.NotFound, $"The user service has answered nothing where a {typeof(T).Name} was expected.");
}
