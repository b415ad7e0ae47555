using System.Security.Cryptography;
using System.Text;
using Microsoft.IdentityModel.Tokens;
using Pawnhollow.Engine;

namespace Pawnhollow.LocalServices;

/// <summary>The keys of this machine's services. They outlast a restart, or everybody would be signed out by it.</summary>
internal sealed class Keys
{
    private readonly byte[] secret;

    public Keys(string folder)
    {
        var signing = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var kept = Keep(Path.Combine(folder, "signing.key"), signing.ExportPkcs8PrivateKey);
        signing.ImportPkcs8PrivateKey(kept, out _);
        Signing = new ECDsaSecurityKey(signing);
        secret = Keep(Path.Combine(folder, "secret.key"), () => RandomNumberGenerator.GetBytes(32));
        Encryption = new SymmetricSecurityKey(secret);
    }

    public ECDsaSecurityKey Signing { get; }

    public SymmetricSecurityKey Encryption { get; }

    /// <summary>A text that only these services can have written, and that says for whom and what for.</summary>
    public string Seal(string purpose, string id) => $"{Base64UrlEncoder.Encode(id)}.{Base64UrlEncoder.Encode(Sign(purpose, id))}";

    /// <summary>For whom the text was sealed; null when nobody here has written it for this purpose.</summary>
    public string? Open(string purpose, string? text)
    {
        if (text?.Split('.') is not [var id, var signature]) return null;
        try
        {
            var whom = Base64UrlEncoder.Decode(id);
            return CryptographicOperations.FixedTimeEquals(Base64UrlEncoder.DecodeBytes(signature), Sign(purpose, whom)) ? whom : null;
        }
        catch (FormatException)
        {
            return null;
        }
    }

    private byte[] Sign(string purpose, string id) => HMACSHA256.HashData(secret, Encoding.UTF8.GetBytes($"{purpose}\n{id}"));

    private static byte[] Keep(string path, Func<byte[]> create)
    {
        if (File.Exists(path)) return File.ReadAllBytes(path);
        using var file = PrivateFiles.Open(path, FileMode.CreateNew, FileAccess.Write, FileShare.None);
        var key = create();
        file.Write(key);
        return key;
    }
}
