using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text;

namespace Pawnhollow.Backend;

/// <summary>
/// PKCE: proves that the program that redeems the authorization code is the one that started the login. The login page gets only the
/// challenge; the verifier is sent with the token request.
/// </summary>
internal sealed class CodeVerifier
{
    private const string AllowedCharacters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-_.~";

    public string Verifier { get; } = RandomNumberGenerator.GetString(AllowedCharacters, 43);

    public string Challenge => Base64Url.EncodeToString(SHA256.HashData(Encoding.ASCII.GetBytes(Verifier)));
}
