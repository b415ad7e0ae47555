using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text;

namespace Pawnhollow.Backend;

/// <summary>
/// Proves that the program that brings the code of a login is the one that asked for it: the page gets the challenge, the verifier stays here
/// until the end.
/// </summary>
internal sealed class CodeVerifier
{
    private const string Letters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789-_.~";

    public string Verifier { get; } = RandomNumberGenerator.GetString(Letters, 43);

    public string Challenge => Base64Url.EncodeToString(SHA256.HashData(Encoding.ASCII.GetBytes(Verifier)));
}
