namespace Pawnhollow.Family;

/// <inheritdoc cref="IFeedbackMessageSender"/>
public sealed class FeedbackMessageSender(ServiceAddresses addresses, BackendSettings backend, WebRequests web, Log log) : IFeedbackMessageSender
{
    private const double Timeout = 10;

    public async Task<string> SendMessage(IEnumerable<KeyValuePair<string, string>> parameters, string channelId, string? fileName = null,
        byte[]? bytes = null, CancellationToken token = default)
    {
        if (backend.IsOffline || addresses.Feedback.Length == 0)
            throw new WebRequestException(WebFailure.Connection, 0, "The settings file has no address for feedback, or the game is offline.");
        // Many servers expect field names in quotes.
        var form = new MultipartFormDataContent();
        foreach (var (name, value) in parameters) form.Add(new StringContent(value), $"\"{name}\"");
        if (bytes is not null && !string.IsNullOrWhiteSpace(fileName))
            form.Add(new ByteArrayContent(bytes) { Headers = { { "Content-Type", "application/octet-stream" } } }, "\"File\"", $"\"{fileName}\"");
        using var request = new HttpRequestMessage(HttpMethod.Post, $"{addresses.Feedback}/review") { Content = form };
        var answer = await web.Send(request, Timeout, token: token);
        log.Info($"Feedback for \"{channelId}\" has arrived: {answer.Text}");
        return answer.Text;
    }
}
