using System.Net;
using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>Sends requests to the services of school and family.</summary>
public static class BackendRequests
{
    /// <summary>Timeout for requests that change data, in seconds.</summary>
    private const double ChangeTimeout = 30;

    /// <summary>
    /// Returns the timeout for a request, in seconds. Requests that change data get more time: after a timeout it is unknown whether the
    /// change was made.
    /// </summary>
    public static double TimeoutFor(HttpMethod method, double usual) => method == HttpMethod.Get ? usual : Math.Max(usual, ChangeTimeout);

    /// <summary>
    /// Appends path segments to an address. Escapes them and rejects "..", because ids from outside must not lead to another address.
    /// </summary>
    public static string Route(string root, params IEnumerable<string> parts) => string.Join('/', [root, .. parts.Select(part =>
        part is "" or "." or ".."
            ? throw new ArgumentException($"\"{part}\" is not a valid path segment below {root}.", nameof(parts))
            : Uri.EscapeDataString(part))]);

    /// <summary>
    /// Sends a request and returns the response text. Throws a <see cref="BackendNetworkException"/> if the service does not respond in
    /// time, and a <see cref="BackendException"/> if it responds with an error.
    /// </summary>
    /// <example><code>var child = ServiceAnswer.Read&lt;ProfileDto&gt;(await web.AskBackend(request));</code></example>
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
