using System.Buffers.Text;
using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pawnhollow.Backend;

/// <summary>
/// Reads for whom a signed token is. The signature is not looked at: the token comes from the server itself, and what it says here gives no
/// rights.
/// </summary>
public static class JwtTokenDecoder
{
    /// <summary>The id of the user; null when the token names none. Fails when it is no such token.</summary>
    public static string? ExtractUserIdFromToken(string token)
    {
        if (token.Split('.') is not [_, var claims, _])
            throw new ArgumentException("Token must consist from 3 delimited by dot parts", nameof(token));
        try
        {
            return (string?)JObject.Parse(Encoding.UTF8.GetString(Base64Url.DecodeFromChars(claims)))["sub"];
        }
        catch (Exception exception) when (exception is FormatException or JsonException or ArgumentException)
        {
            // The cause could quote the token.
            throw new ArgumentException("The middle of the token can't be read.", nameof(token));
        }
    }
}
