using System.Net.Http;
using System.Text;

namespace Pawnhollow.Core;

/// <summary>What a server sent back. Its headers can be asked for in upper or lower case.</summary>
public sealed record WebAnswer(int StatusCode, IReadOnlyDictionary<string, string> Headers, byte[] Bytes)
{
    /// <summary>What an answer may weigh in bytes, unless the one who asks expects a file.</summary>
    public const int UsualLargest = 1 << 20;

    private const int Portion = 64 << 10;

    public string Text => Encoding.UTF8.GetString(Bytes);

    /// <summary>Whether it is a page for people, such as "We are back soon" or the welcome of a hotel, and not the word of a service.</summary>
    internal bool IsPage
    {
        get
        {
            var start = Encoding.UTF8.GetString(Bytes, 0, Math.Min(Bytes.Length, 200)).TrimStart('\uFEFF', ' ', '\r', '\n', '\t');
            return start.StartsWith("<!doctype", StringComparison.OrdinalIgnoreCase) || start.StartsWith("<html", StringComparison.OrdinalIgnoreCase);
        }
    }

    /// <summary>Tells after each portion which share has arrived, if the server has said how much there is.</summary>
    internal static async Task<WebAnswer> Read(HttpResponseMessage response, int largest, Action<float> received, CancellationToken token)
    {
        var headers = response.Headers.Concat(response.Content.Headers)
            .ToDictionary(header => header.Key, header => string.Join(", ", header.Value), StringComparer.OrdinalIgnoreCase);
        var length = response.Content.Headers.ContentLength ?? 0;
        if (length > largest) throw TooLong();
        using var body = await response.Content.ReadAsStreamAsync(token);
        var bytes = new MemoryStream();
        var portion = new byte[Portion];
        while (await body.ReadAsync(portion, token) is > 0 and var count)
        {
            bytes.Write(portion, 0, count);
            if (bytes.Length > largest) throw TooLong();
            if (length > 0) received(Math.Min(1, bytes.Length / (float)length));
        }
        return new WebAnswer((int)response.StatusCode, headers, bytes.ToArray());

        HttpRequestException TooLong() => new(HttpRequestError.ConfigurationLimitExceeded, $"The answer has more than the {largest} bytes that it may have.");
    }
}
