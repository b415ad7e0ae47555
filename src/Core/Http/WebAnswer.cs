using System.Text;

namespace Pawnhollow.Core;

/// <summary>The response of a server. Header names are case-insensitive.</summary>
public sealed record WebAnswer(int StatusCode, IReadOnlyDictionary<string, string> Headers, byte[] Bytes)
{
    /// <summary>Default maximum size of a response, in bytes. Callers that expect a file set their own.</summary>
    public const int DefaultMaxSize = 1 << 20;

    private const int BufferSize = 64 << 10;

    /// <summary>The body as text, without the byte order mark that some servers send.</summary>
    public string Text => Encoding.UTF8.GetString(Bytes).TrimStart('\uFEFF');

    /// <summary>
    /// Whether the body is an HTML page instead of the service's response, such as a maintenance notice or the login page of a hotel.
    /// </summary>
    internal bool IsPage
    {
        get
        {
            var start = Encoding.UTF8.GetString(Bytes, 0, Math.Min(Bytes.Length, 200)).TrimStart('\uFEFF', ' ', '\r', '\n', '\t');
            return start.StartsWith("<!doctype", StringComparison.OrdinalIgnoreCase) || start.StartsWith("<html", StringComparison.OrdinalIgnoreCase);
        }
    }

    /// <summary>Reads the response. Reports the received share, 0 to 1, if the server has sent the length.</summary>
    internal static async Task<WebAnswer> Read(HttpResponseMessage response, int largest, Action<float> received, CancellationToken token)
    {
        var headers = response.Headers.Concat(response.Content.Headers)
            .ToDictionary(header => header.Key, header => string.Join(", ", header.Value), StringComparer.OrdinalIgnoreCase);
        // The response to a HEAD request has no body: this is the size of the file.
        var length = response.RequestMessage?.Method == HttpMethod.Head ? 0 : response.Content.Headers.ContentLength ?? 0;
        if (length > largest) throw TooLarge();
        using var body = await response.Content.ReadAsStreamAsync(token);
        var bytes = new MemoryStream();
        var buffer = new byte[BufferSize];
        while (await body.ReadAsync(buffer, token) is > 0 and var count)
        {
            bytes.Write(buffer, 0, count);
            if (bytes.Length > largest) throw TooLarge();
            if (length > 0) received(Math.Min(1, bytes.Length / (float)length));
        }
        return new WebAnswer((int)response.StatusCode, headers, bytes.ToArray());

        HttpRequestException TooLarge() => new(HttpRequestError.ConfigurationLimitExceeded, $"The response exceeds the maximum of {largest} bytes.");
    }
}
