using System.Net.Http;
using System.Text;

namespace Pawnhollow.Core;

/// <summary>Sends requests over HTTP while the game goes on, and tells the ways of failing apart.</summary>
/// <param name="calendar">Tells when an answer has taken too long.</param>
public sealed class WebRequests(TimeProvider calendar) : IDisposable
{
    /// <summary>Made for the first request, since the game starts without any.</summary>
    private readonly Lazy<HttpClient> client = new(() => Create(followsRedirects: true));

    private readonly Lazy<HttpClient> stayingClient = new(() => Create(followsRedirects: false));

    private int underWay;

    /// <summary>How many requests have been sent and not answered yet.</summary>
    public int UnderWay => Volatile.Read(ref underWay);

    /// <summary>
    /// Waits for the answer in the game's own way. Fails with a <see cref="WebRequestException"/> when there is none, when its
    /// status is an error, or when it has more bytes than the largest. The progress, from 0 to 1, is that of receiving when something
    /// is only asked for, else that of sending. Only who reads is led elsewhere by a redirect: what is sent reaches the service to which it was
    /// addressed, or it has not arrived.
    /// </summary>
    public async Task<WebAnswer> Send(HttpRequestMessage request, double timeout = 10, IProgress<float>? progress = null,
        CancellationToken token = default, bool followsRedirects = true, int largest = WebAnswer.UsualLargest)
    {
        using var patience = new CancellationTokenSource(timeout > 0 ? TimeSpan.FromSeconds(timeout) : Timeout.InfiniteTimeSpan, calendar);
        using var end = CancellationTokenSource.CreateLinkedTokenSource(token, patience.Token);
        var body = request.Content is null ? null : new ProgressContent(request.Content);
        request.Content = body;
        var received = 0f;
        Interlocked.Increment(ref underWay);
        var answer = Task.Run(
            () => Ask(request, followsRedirects, largest, share => Volatile.Write(ref received, share), token, end.Token), CancellationToken.None);
        // A caller that still waits hears how it fails. Without one it is no failure.
        _ = answer.ContinueWith(ended =>
        {
            Interlocked.Decrement(ref underWay);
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
            // A caller that no longer waits needs no answer.
            if (!answer.IsCompleted) end.Cancel();
        }
        var result = await answer;
        progress?.Report(1);
        return result;
    }

    public void Dispose()
    {
        if (client.IsValueCreated) client.Value.Dispose();
        if (stayingClient.IsValueCreated) stayingClient.Value.Dispose();
    }

    /// <summary>Without cookies: all who sign in on this device would share them.</summary>
    private static HttpClient Create(bool followsRedirects) =>
        new(new SocketsHttpHandler
        {
            UseCookies = false,
            AllowAutoRedirect = followsRedirects,
            // Many servers hang up after five seconds without a word. What is sent to one in that moment is lost.
            PooledConnectionIdleTimeout = TimeSpan.FromSeconds(3),
            // Names of people stand in some headers.
            RequestHeaderEncodingSelector = (_, _) => Encoding.UTF8,
        })
        { Timeout = Timeout.InfiniteTimeSpan };

    private async Task<WebAnswer> Ask(
        HttpRequestMessage request, bool followsRedirects, int largest, Action<float> received, CancellationToken token, CancellationToken end)
    {
        try
        {
            var isSent = request.Method != HttpMethod.Get && request.Method != HttpMethod.Head;
            var asked = followsRedirects && !isSent ? client.Value : stayingClient.Value;
            using var response = await asked.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, end);
            var answer = await WebAnswer.Read(response, largest, received, end);
            if (isSent && answer.IsPage)
                throw new WebRequestException(WebFailure.DataProcessing, answer.StatusCode, "A page for people has answered in place of the service.") { IsPage = true };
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
        catch (Exception exception) when (exception is IOException or InvalidOperationException or NotSupportedException)
        {
            // The line broke in the middle of the answer, or the address is none of the web.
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
