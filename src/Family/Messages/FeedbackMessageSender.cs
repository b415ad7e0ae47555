/*
 * Posts feedback as a multipart form to the feedback address and returns the text of the answer.
 * Failures reach the caller as exceptions, which lets FeedbackOutbox keep a letter for another
 * attempt.
 */
namespace Pawnhollow.Family;

/// <inheritdoc cref="IFeedbackMessageSender"/>
public sealed class FeedbackMessageSender(ServiceAddresses addresses, BackendSettings backend, WebRequests web, Log log) : IFeedbackMessageSender
{
    private const double Timeout = 10;

    public async Task<string> SendMessage(IEnumerable<KeyValuePair<string, string>> parameters, string channelId, string? fileName = null,
        byte[]? bytes = null, CancellationToken token = default)
    {
        // Fails before any request is built, with the same exception type as a broken connection,
        // so callers need no separate case for a missing address.
        if (backend.IsOffline || addresses.Feedback.Length == 0)
            throw new WebRequestException(WebFailure.Connection, 0, "The settings file has no address for feedback, or the game is offline.");
        var form = new MultipartFormDataContent();
        foreach (var (name, value) in parameters) form.AddText(name, value);
        // A file needs both content and a name that is not blank; with only one of them, the form
        // goes out without an attachment.
        if (bytes is not null && !string.IsNullOrWhiteSpace(fileName)) form.AddFile(fileName, "application/octet-stream", bytes);
        using var request = new HttpRequestMessage(HttpMethod.Post, $"{addresses.Feedback}/review") { Content = form };
        var answer = await web.Send(request, Timeout, token: token);
        log.Info($"Feedback for \"{channelId}\" has arrived: {answer.Text}");
        return answer.Text;
    }
}
