using System.Net.Http;

namespace Pawnhollow.Core;

/// <summary>Sends requests over HTTP while the game goes on, and tells the ways of failing apart.</summary>
public sealed class WebRequests : IDisposable
{
    private const int LargestAnswer = 64 << 20;

    /// <summary>Made for the first request, since the game starts without any.</summary>
    private readonly Lazy<HttpClient> client = new(() =>
        new HttpClient { Timeout = Timeout.InfiniteTimeSpan, MaxResponseContentBufferSize = LargestAnswer });

    /// <summary>
    /// Waits for the answer in the game's own way. Fails with a <see cref="WebRequestException"/> when there is none or when its
    /// status is an error. The progress is that of sending, from 0 to 1.
    /// </summary>
    public async Task<WebAnswer> Send(
        HttpRequestMessage request, double timeout = 10, IProgress<float>? progress = null, CancellationToken token = default)
    {
        using var end = CancellationTokenSource.CreateLinkedTokenSource(token);
        if (timeout > 0) end.CancelAfter(TimeSpan.FromSeconds(timeout));
        var body = request.Content is null ? null : new CountedContent(request.Content);
        request.Content = body;
        var answer = Task.Run(() => Ask(request, token, end.Token), CancellationToken.None);
        try
        {
            await Until(() =>
            {
                progress?.Report(body?.Sent ?? 0);
                return answer.IsCompleted;
            }, token);
        }
        finally
        {
            // Whoever no longer waits needs no answer.
            if (!answer.IsCompleted) end.Cancel();
        }
        var result = await answer;
        progress?.Report(1);
        return result;
    }

    public void Dispose()
    {
        if (client.IsValueCreated) client.Value.Dispose();
    }

    private async Task<WebAnswer> Ask(HttpRequestMessage request, CancellationToken token, CancellationToken end)
    {
        try
        {
            using var response = await client.Value.SendAsync(request, end);
            var answer = await WebAnswer.Read(response, end);
            return answer.StatusCode < 400
                ? answer
                : throw new WebRequestException(
                    WebFailure.Protocol, answer.StatusCode, $"HTTP/{response.Version} {answer.StatusCode} {response.ReasonPhrase}")
                {
                    Body = answer.Text,
                };
        }
        catch (OperationCanceledException exception) when (!token.IsCancellationRequested)
        {
            throw new WebRequestException(WebFailure.Connection, 0, "Request timeout", exception);
        }
        catch (HttpRequestException exception)
        {
            var unusable = exception.HttpRequestError is HttpRequestError.InvalidResponse or HttpRequestError.ConfigurationLimitExceeded;
            var failure = unusable ? WebFailure.DataProcessing : WebFailure.Connection;
            throw new WebRequestException(failure, (int)(exception.StatusCode ?? 0), exception.Message, exception);
        }
    }
}
