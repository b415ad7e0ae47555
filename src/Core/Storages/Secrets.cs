using System.Security.Cryptography;

namespace Pawnhollow.Core;

/// <summary>
/// Stores all data with which others could sign in as the user, such as tokens; nothing else may store it, unless other games have to read
/// it. The files are encrypted and can be read only by the user. They are in no report and have no backups, so deleting a secret removes it
/// from the disk.
/// </summary>
/// <param name="owner">Prefix of all file names, so that several owners can use the same names.</param>
public sealed class Secrets(DataFolder folder, SecretCipher cipher, Log log, string owner = "")
{
    private const string Folder = "secrets/";

    /// <summary>Whether a file of the data folder contains a secret. Reports and backups must leave it out.</summary>
    public static bool Holds(string fileName) => fileName.StartsWith(Folder, StringComparison.Ordinal);

    /// <summary>Returns null if there is none or this user can't decrypt it. Then the user has to sign in again.</summary>
    public string? Find(string name)
    {
        if (folder.ReadOrProtect(FileOf(name)) is not { } bytes) return null;
        try
        {
            return cipher.Decrypt(FileOf(name), bytes);
        }
        catch (CryptographicException exception)
        {
            log.Error(exception, $"The secret \"{name}\" belongs to another user or is damaged. It is treated as missing");
            return null;
        }
    }

    public void Set(string name, string secret) => folder.WriteSoon(FileOf(name), cipher.Encrypt(FileOf(name), secret));

    public void Delete(string name) => folder.Delete(FileOf(name));

    private string FileOf(string name) => Folder + Uri.EscapeDataString(owner + name);
}
