using System.Net.Http.Headers;
using Newtonsoft.Json;

namespace Pawnhollow.Core;

/// <summary>Sends analytics events to the service, all in one request.</summary>
public sealed class AmplitudeWebService(AmplitudeWebSettings settings, WebRequests web)
{
    /// <summary>Throws a <see cref="WebRequestException"/> on failure. The caller decides whether to retry.</summary>
    public Task PostAnalytics(IEnumerable<AmplitudeEvent> events, CancellationToken token = default)
    {
        var body = JsonConvert.SerializeObject(new Dictionary<string, object>
        {
            ["api_key"] = settings.ApiKey,
            ["events"] = events.Select(entry => entry.ToPayload()),
        });
        var request = new HttpRequestMessage(HttpMethod.Post, settings.Endpoint)
        {
            Content = new StringContent(body, new MediaTypeHeaderValue("application/json")),
            Headers = { { "Accept", "*/*" } },
        };
        return web.Send(request, settings.Timeout, token: token);
    }
}
