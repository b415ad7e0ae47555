using System.Security.Cryptography;
using System.Text;
using Microsoft.IdentityModel.Tokens;
using Pawnhollow.Engine;

namespace Pawnhollow.LocalServices;

/// <summary>Keys of the local services. They are stored in files, because new keys would sign out all users on a restart.</summary>
internal sealed class Keys
{
    private readonly byte[] secret;

    public Keys(string folder)
    {
        var signing = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var storedKey = ReadOrCreate(Path.Combine(folder, "signing.key"), signing.ExportPkcs8PrivateKey);
        signing.ImportPkcs8PrivateKey(storedKey, out _);
        Signing = new ECDsaSecurityKey(signing);
        secret = ReadOrCreate(Path.Combine(folder, "secret.key"), () => RandomNumberGenerator.GetBytes(32));
        Encryption = new SymmetricSecurityKey(secret);
    }

    public ECDsaSecurityKey Signing { get; }

    public SymmetricSecurityKey Encryption { get; }

    /// <summary>Returns the ID with a signature that is valid for this purpose only.</summary>
    public string AddSignature(string purpose, string id) => $"{Base64UrlEncoder.Encode(id)}.{Base64UrlEncoder.Encode(Sign(purpose, id))}";

    /// <summary>Returns the ID of a sealed text. Null if the signature is invalid or was made for another purpose.</summary>
    public string? Open(string purpose, string? text)
    {
        if (text?.Split('.') is not [var id, var signature]) return null;
        try
        {
            var owner = Base64UrlEncoder.Decode(id);
            return CryptographicOperations.FixedTimeEquals(Base64UrlEncoder.DecodeBytes(signature), Sign(purpose, owner)) ? owner : null;
        }
        catch (FormatException)
        {
            return null;
        }
    }

    private byte[] Sign(string purpose, string id) => HMACSHA256.HashData(secret, Encoding.UTF8.GetBytes($"{purpose}\n{id}"));

    private static byte[] ReadOrCreate(string path, Func<byte[]> create)
    {
        if (File.Exists(path)) return File.ReadAllBytes(path);
        using var file = PrivateFiles.Open(path, FileMode.CreateNew, FileAccess.Write, FileShare.None);
        var key = create();
        file.Write(key);
        return key;
    }
}
