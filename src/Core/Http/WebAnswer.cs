using System.Net.Http;
using System.Text;

namespace Pawnhollow.Core;

/// <summary>What a server sent back. The names of its headers can be asked for in any case.</summary>
public sealed record WebAnswer(int StatusCode, IReadOnlyDictionary<string, string> Headers, byte[] Bytes)
{
    public string Text => Encoding.UTF8.GetString(Bytes);

    internal static async Task<WebAnswer> Read(HttpResponseMessage response, CancellationToken token)
    {
        var headers = response.Headers.Concat(response.Content.Headers)
            .ToDictionary(header => header.Key, header => string.Join(", ", header.Value), StringComparer.OrdinalIgnoreCase);
        return new WebAnswer((int)response.StatusCode, headers, await response.Content.ReadAsByteArrayAsync(token));
    }
}
