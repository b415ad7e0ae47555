using System.Net;

namespace Pawnhollow.Sync;

/// <summary>
/// Sends the requests of the storage clients. Throws different exceptions for an error response and for a missing connection.
/// </summary>
internal sealed class CloudStorageRequests(WebRequests web, double timeout)
{
    /// <summary>Builds the address of a request. <paramref name="endpoint"/> is not escaped.</summary>
    public static Uri AddressOf(string uri, string storageVersion, string endpoint) =>
        Raw($"{uri.TrimEnd('/')}/{storageVersion}/{endpoint}");

    /// <summary>
    /// Creates an address that is sent exactly as it is. Any change in the spelling would make the signature of a signed address invalid.
    /// </summary>
    public static Uri Raw(string address) => new(address, new UriCreationOptions { DangerousDisablePathAndQueryCanonicalization = true });

    public async Task<WebAnswer> Send(HttpMethod method, Uri address, IEnumerable<KeyValuePair<string, string>> headers, HttpContent? body,
        IProgress<float>? progress, CancellationToken token, int largest = WebAnswer.DefaultMaxSize)
    {
        using var request = new HttpRequestMessage(method, address) { Content = body };
        foreach (var (name, value) in headers)
        {
            // .NET keeps the headers of the content apart from those of the request.
            if (!request.Headers.TryAddWithoutValidation(name, value)) body?.Headers.TryAddWithoutValidation(name, value);
        }
        try
        {
            return await web.Send(request, timeout, progress, token, largest: largest);
        }
        catch (WebRequestException exception)
        {
            throw exception.Failure == WebFailure.Connection
                ? new CloudStorageNetworkException(exception.Message, exception)
                : new CloudStorageBackendException((HttpStatusCode)exception.StatusCode, exception.Message, exception);
        }
    }
}
