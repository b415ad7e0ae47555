using System.Net.Http.Headers;
using System.Text;

namespace Pawnhollow.Core;

/// <summary>What a server sent back.</summary>
public sealed record WebAnswer(int StatusCode, HttpResponseHeaders Headers, byte[] Bytes)
{
    public string Text => Encoding.UTF8.GetString(Bytes);
}
