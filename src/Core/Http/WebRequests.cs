using System.Net.Sockets;
using System.Text;

namespace Pawnhollow.Core;

/// <summary>Sends HTTP requests without blocking the game, and tells the kinds of failure apart.</summary>
/// <param name="calendar">The clock for timeouts.</param>
public sealed class WebRequests(TimeProvider calendar) : IDisposable
{
    /// <summary>Created for the first request: the start of the game needs none.</summary>
    private readonly Lazy<HttpClient> client = new(() => Create(followsRedirects: true));

    private readonly Lazy<HttpClient> clientWithoutRedirects = new(() => Create(followsRedirects: false));

    private int activeRequests;

    /// <summary>Number of requests that have no response yet.</summary>
    public int PendingRequests => Volatile.Read(ref activeRequests);

    /// <summary>
    /// Sends a request and waits for the response without blocking the frame. Throws a <see cref="WebRequestException"/> if there is none,
    /// if its status is an error, or if it is larger than `largest` bytes. The progress, 0 to 1, is that of the upload if the request has a
    /// body, else that of the download. Only GET and HEAD requests follow redirects: data must reach the service to which it was addressed.
    /// </summary>
    public async Task<WebAnswer> Send(HttpRequestMessage request, double timeout = 10, IProgress<float>? progress = null,
        CancellationToken token = default, bool followsRedirects = true, int largest = WebAnswer.DefaultMaxSize)
    {
        using var timeoutSource = new CancellationTokenSource(timeout > 0 ? TimeSpan.FromSeconds(timeout) : Timeout.InfiniteTimeSpan, calendar);
        using var stop = CancellationTokenSource.CreateLinkedTokenSource(token, timeoutSource.Token);
        var body = request.Content is null ? null : new ProgressContent(request.Content);
        request.Content = body;
        var received = 0f;
        Interlocked.Increment(ref activeRequests);
        var answer = Task.Run(
            () => Ask(request, followsRedirects, largest, share => Volatile.Write(ref received, share), token, stop.Token), CancellationToken.None);
        // Reading the exception marks it as observed, in case the caller has stopped waiting. Otherwise the caller gets it below.
        _ = answer.ContinueWith(ended =>
        {
            Interlocked.Decrement(ref activeRequests);
            return ended.Exception;
        }, TaskScheduler.Default);
        try
        {
            await Until(() =>
            {
                progress?.Report(body?.Sent ?? Volatile.Read(ref received));
                return answer.IsCompleted;
            }, token);
        }
        finally
        {
            // The caller has stopped waiting, so cancel the request.
            if (!answer.IsCompleted) stop.Cancel();
        }
        var result = await answer;
        progress?.Report(1);
        return result;
    }

    public void Dispose()
    {
        if (client.IsValueCreated) client.Value.Dispose();
        if (clientWithoutRedirects.IsValueCreated) clientWithoutRedirects.Value.Dispose();
    }

    /// <summary>Cookies are off, because all users who sign in on this device would share them.</summary>
    private static HttpClient Create(bool followsRedirects) =>
        new(new SocketsHttpHandler
        {
            UseCookies = false,
            AllowAutoRedirect = followsRedirects,
            // Many servers close idle connections after five seconds, and a request sent at that moment would be lost.
            PooledConnectionIdleTimeout = TimeSpan.FromSeconds(3),
            // Some headers contain names of people, which need UTF-8.
            RequestHeaderEncodingSelector = (_, _) => Encoding.UTF8,
        })
        { Timeout = Timeout.InfiniteTimeSpan };

    private async Task<WebAnswer> Ask(
        HttpRequestMessage request, bool followsRedirects, int largest, Action<float> received, CancellationToken token, CancellationToken stop)
    {
        try
        {
            var isSent = request.Method != HttpMethod.Get && request.Method != HttpMethod.Head;
            var chosenClient = followsRedirects && !isSent ? client.Value : clientWithoutRedirects.Value;
            using var response = await chosenClient.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, stop);
            var answer = await WebAnswer.Read(response, largest, received, stop);
            if (isSent && answer.IsPage)
            {
                throw new WebRequestException(WebFailure.DataProcessing, answer.StatusCode,
                    "Received an HTML page instead of the service's response, probably from a proxy or login portal.")
                { IsPage = true };
            }
            return answer.StatusCode < (isSent ? 300 : 400)
                ? answer
                : throw new WebRequestException(
                    WebFailure.Protocol, answer.StatusCode, $"HTTP/{response.Version} {answer.StatusCode} {response.ReasonPhrase}")
                {
                    IsPage = answer.IsPage,
                    Body = answer.Text,
                    Headers = answer.Headers,
                };
        }
        catch (OperationCanceledException exception) when (!token.IsCancellationRequested)
        {
            throw new WebRequestException(WebFailure.Connection, 0, "Request timeout", exception) { IsLate = true };
        }
        catch (Exception exception) when (exception is IOException or SocketException or InvalidOperationException or NotSupportedException)
        {
            // The connection broke during the response, or the address is invalid.
            throw new WebRequestException(WebFailure.Connection, 0, exception.Message, exception);
        }
        catch (HttpRequestException exception)
        {
            var unusable = exception.HttpRequestError is HttpRequestError.InvalidResponse or HttpRequestError.ConfigurationLimitExceeded;
            var failure = unusable ? WebFailure.DataProcessing : WebFailure.Connection;
            throw new WebRequestException(failure, (int)(exception.StatusCode ?? 0), exception.Message, exception);
        }
    }
}
