using System.Security.Cryptography;

namespace Pawnhollow.Core;

/// <summary>
/// The one place for what would let others sign in as the user, such as tokens. It lies in files that only the user can read, and is encrypted
/// there. It is in no report, has no copies, and is gone from the disk when it is deleted.
/// </summary>
/// <param name="folder">Where its files lie.</param>
/// <param name="box">Encrypts them.</param>
/// <param name="log">Hears of what can't be read.</param>
/// <param name="owner">Begins the names of all its files, so that others with the same names keep theirs.</param>
public sealed class Secrets(DataFolder folder, SecretCipher box, Log log, string owner = "")
{
    private const string Folder = "secrets/";

    /// <summary>Whether a file of the data folder is one of these. Reports and backups leave them out.</summary>
    public static bool Holds(string fileName) => fileName.StartsWith(Folder, StringComparison.Ordinal);

    /// <summary>Null when there is none, or when this user can't read it: then he signs in anew.</summary>
    public string? Find(string name)
    {
        if (folder.ReadOrProtect(FileOf(name)) is not { } bytes) return null;
        try
        {
            var secret = box.Decrypt(FileOf(name), bytes);
            if (box.IsOutdated(bytes)) Set(name, secret);
            return secret;
        }
        catch (CryptographicException exception)
        {
            log.Error(exception, $"The secret \"{name}\" belongs to another user or is damaged, so it counts as missing");
            return null;
        }
    }

    public void Set(string name, string secret) => folder.WriteSoon(FileOf(name), box.Encrypt(FileOf(name), secret));

    public void Delete(string name) => folder.Delete(FileOf(name));

    private string FileOf(string name) => Folder + Uri.EscapeDataString(owner + name);
}
