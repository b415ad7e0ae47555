using System.Net.Http;
using System.Net.Http.Headers;

namespace Pawnhollow.Family;

/// <summary>Asks the services of the family.</summary>
public sealed class FamilyRequests(WebRequests web, Tracking tracking)
{
    /// <summary>How long a server may take to make an account or a token, in seconds. The bud opens earlier: then this goes on behind the game.</summary>
    public const double LoginTimeout = 20;

    private static readonly MediaTypeHeaderValue Json = new("application/json");

    /// <summary>How long an answer may take, in seconds, when nothing is changed.</summary>
    public double Timeout { get; set; } = 10;

    /// <param name="method">What is done there.</param>
    /// <param name="address">Where.</param>
    /// <param name="accessToken">Of the account in whose name it is asked; empty for a question without one.</param>
    /// <param name="body">JSON, if anything is sent.</param>
    /// <param name="token">Gives up.</param>
    /// <param name="timeout">How long the answer may take, in seconds, if not as long as usual.</param>
    /// <param name="headers">What else goes along.</param>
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
