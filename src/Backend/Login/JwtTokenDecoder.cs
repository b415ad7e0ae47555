using System.Buffers.Text;
using System.Text;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Pawnhollow.Backend;

/// <summary>
/// Reads the user id from a JWT. Does not verify the signature: the token comes directly from the server, and the id grants no rights.
/// </summary>
public static class JwtTokenDecoder
{
    /// <summary>
    /// Returns the "sub" claim, or null if there is none. Throws an <see cref="ArgumentException"/> if the text is not a JWT.
    /// </summary>
    public static string? ExtractUserIdFromToken(string token)
    {
        if (token.Split('.') is not [_, var claims, _])
            throw new ArgumentException("A JWT must have three parts separated by dots.", nameof(token));
        try
        {
            return (string?)JObject.Parse(Encoding.UTF8.GetString(Base64Url.DecodeFromChars(claims)))["sub"];
        }
        catch (Exception exception) when (exception is FormatException or JsonException or ArgumentException)
        {
            // Don't pass the cause on: its message could contain the token.
            throw new ArgumentException("The claims of the JWT can't be parsed.", nameof(token));
        }
    }
}
