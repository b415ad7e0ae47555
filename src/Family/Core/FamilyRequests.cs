using System.Net.Http.Headers;

namespace Pawnhollow.Family;

/// <summary>
/// Sends HTTP requests with a timeout and the tracking header to the family's services. <see cref="AccountRequests"/> adds the token of the
/// signed-in account.
/// </summary>
public sealed class FamilyRequests(WebRequests web, Tracking tracking)
{
    /// <summary>
    /// Time limit in seconds for login requests: creating an account, fetching a token, moving profiles to another account. The launch does
    /// not wait that long: the request then goes on in the background.
    /// </summary>
    public const double LoginTimeout = 20;

    private static readonly MediaTypeHeaderValue Json = new("application/json");

    /// <summary>Time limit for requests that change nothing, in seconds.</summary>
    public double Timeout { get; set; } = 10;

    /// <param name="accessToken">Token of the account; empty for a request without one.</param>
    /// <param name="body">JSON, or null to send nothing.</param>
    /// <param name="timeout">Time limit for the answer, in seconds; null for the default.</param>
    public Task<string> Ask(HttpMethod method, string address, string accessToken, string? body = null, CancellationToken token = default,
        double? timeout = null, params IEnumerable<(string Name, string Value)> headers)
    {
        var request = new HttpRequestMessage(method, address);
        if (accessToken.Length > 0) request.Headers.TryAddWithoutValidation("Authorization", $"Bearer {accessToken}");
        tracking.Sign(request);
        foreach (var (name, value) in headers) request.Headers.TryAddWithoutValidation(name, value);
        if (body is not null) request.Content = new StringContent(body, Json);
        return web.AskBackend(request, timeout ?? BackendRequests.TimeoutFor(method, Timeout), token);
    }
}
