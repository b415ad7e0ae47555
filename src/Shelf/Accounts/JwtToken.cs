using System.Buffers.Text;
using System.Text;

namespace Pawnhollow.Shelf;

/// <summary>The decoded header and payload of a JWT. The signature is not verified.</summary>
public sealed record JwtToken(JwtHeader Header, JwtPayload Payload)
{
    /// <summary>Throws if the text is not a JWT.</summary>
    public static JwtToken Decode(string token) => token.Split('.') is [var header, var payload, _]
        ? new(Read<JwtHeader>(header), Read<JwtPayload>(payload))
        : throw new ArgumentException("Token must consist from 3 delimited by dot parts", nameof(token));

    private static T Read<T>(string part) => FieldJsonSerializer.Untyped.Deserialize<T>(Encoding.UTF8.GetString(Base64Url.DecodeFromChars(part)))
        ?? throw new UnreadableDataException("A part of the token is empty.");
}
