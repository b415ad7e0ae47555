using System.Net;
using System.Net.Http;
using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>Asks the services of school and family.</summary>
public static class BackendRequests
{
    /// <summary>How long a service may take to change something, in seconds.</summary>
    private const double TimeToChange = 30;

    /// <summary>
    /// How long an answer may take. What changes something has more time than usual: who gives it up too early does not know whether it was done.
    /// </summary>
    public static double TimeoutFor(HttpMethod method, double usual) => method == HttpMethod.Get ? usual : Math.Max(usual, TimeToChange);

    /// <summary>An address below another. Ids come from outside and lead nowhere else.</summary>
    public static string Route(string root, params IEnumerable<string> parts) => string.Join('/', [root, .. parts.Select(part =>
        part is "" or "." or ".." ? throw new ArgumentException($"\"{part}\" is no part of an address below {root}.", nameof(parts)) : Uri.EscapeDataString(part))]);

    /// <summary>What a service answers, read as a record. An answer that can't be read fails like one that never came.</summary>
    /// <example><code>
    /// var request = new HttpRequestMessage(HttpMethod.Get, BackendRequests.Route(addresses.Children, id));
    /// try
    /// {
    ///     return await web.Ask&lt;ProfileDto&gt;(request);
    /// }
    /// catch (ServiceException exception)
    /// {
    ///     log.Info($"The child looks as it did before: {exception.Message}");
    /// }
    /// </code></example>
    public static async Task<T> Ask<T>(this WebRequests web, HttpRequestMessage request, double timeout = 10, CancellationToken token = default,
        int largest = WebAnswer.UsualLargest) => ServiceAnswer.Read<T>(await web.AskBackend(request, timeout, token, largest));

    /// <summary>The text that a service answers. Its refusals are told from a missing connection.</summary>
    public static async Task<string> AskBackend(this WebRequests web, HttpRequestMessage request, double timeout = 10, CancellationToken token = default,
        int largest = WebAnswer.UsualLargest)
    {
        try
        {
            return (await web.Send(request, timeout, token: token, largest: largest)).Text;
        }
        catch (WebRequestException exception)
        {
            throw exception.Failure == WebFailure.Connection
                ? new BackendNetworkException($"Network Error: {exception.Message}", exception)
                : new BackendException((HttpStatusCode)exception.StatusCode, exception.Message, exception);
        }
    }
}
