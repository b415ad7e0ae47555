using System.Runtime.Versioning;
using System.Security.Cryptography;
using System.Text;

namespace Pawnhollow.Core;

/// <summary>
/// Encrypts secrets for the current user of this computer, so that nobody can sign in with a copy of the data folder. Windows provides a
/// key for that. Elsewhere, the game creates its own, in a file that only the user can read: the keychains of other systems would ask a
/// child for a password, or take the game for an unknown program after each update.
/// </summary>
public sealed class SecretCipher(Game game)
{
    private const int KeySize = 32;

    /// <summary>The first byte of data that was encrypted with the key file. No text begins with it.</summary>
    private const byte EncryptedMarker = 1;

    private const int NonceSize = 12;
    private const int TagSize = 16;
    private const int HeadSize = 1 + NonceSize + TagSize;

    private readonly string? keyFile = game.Settings.KeyFolder is { } folder && AesGcm.IsSupported ? Path.Combine(folder, "secrets.key") : null;
    private byte[]? key;
    private bool isFailing;

    /// <summary>Returns the plain text if no key can be stored. Otherwise the user would have to sign in at each start.</summary>
    /// <param name="name">Name of the secret. Except on Windows, it can only be decrypted with the same name.</param>
    public byte[] Encrypt(string name, string text)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        if (OperatingSystem.IsWindows()) return Protect(bytes);
        if (!HasKey()) return bytes;
        var encrypted = new byte[HeadSize + bytes.Length];
        encrypted[0] = EncryptedMarker;
        var nonce = encrypted.AsSpan(1, NonceSize);
        RandomNumberGenerator.Fill(nonce);
        using var cipher = new AesGcm(key!, TagSize);
        cipher.Encrypt(nonce, bytes, encrypted.AsSpan(HeadSize), encrypted.AsSpan(1 + NonceSize, TagSize), Encoding.UTF8.GetBytes(name));
        return encrypted;
    }

    /// <summary>Throws a <see cref="CryptographicException"/> if the data belongs to another user or is damaged.</summary>
    public string Decrypt(string name, byte[] encrypted)
    {
        if (OperatingSystem.IsWindows()) return Encoding.UTF8.GetString(ProtectedData.Unprotect(encrypted, null, DataProtectionScope.CurrentUser));
        if (IsPlain(encrypted)) return Encoding.UTF8.GetString(encrypted);
        if (encrypted.Length < HeadSize) throw new CryptographicException($"The encrypted data has only {encrypted.Length} bytes.");
        if (!HasKey()) throw new CryptographicException($"There is no key in {keyFile ?? "any file"}.");
        var bytes = new byte[encrypted.Length - HeadSize];
        using var cipher = new AesGcm(key!, TagSize);
        cipher.Decrypt(encrypted.AsSpan(1, NonceSize), encrypted.AsSpan(HeadSize), encrypted.AsSpan(1 + NonceSize, TagSize), bytes,
            Encoding.UTF8.GetBytes(name));
        return Encoding.UTF8.GetString(bytes);
    }

    private static bool IsPlain(byte[] encrypted) => encrypted is not [EncryptedMarker, ..];

    /// <summary>
    /// Encrypts with the key of the user or, if Windows has none, as in some school networks, with that of the computer. Then only the
    /// permissions of the data folder keep other users of this computer out.
    /// </summary>
    [SupportedOSPlatform("windows")]
    private static byte[] Protect(byte[] bytes)
    {
        try
        {
            return ProtectedData.Protect(bytes, null, DataProtectionScope.CurrentUser);
        }
        catch (CryptographicException)
        {
            return ProtectedData.Protect(bytes, null, DataProtectionScope.LocalMachine);
        }
    }

    private bool HasKey()
    {
        if (key is not null || keyFile is null) return key is not null;
        try
        {
            key = ReadKey() ?? CreateKey(keyFile);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            if (!isFailing) game.Log.Error(exception, $"The key file {keyFile} is not accessible, so secrets are stored as plain text");
            isFailing = true;
        }
        return key is not null;
    }

    /// <summary>Returns null if the key is missing or incomplete.</summary>
    private byte[]? ReadKey() => File.Exists(keyFile) && File.ReadAllBytes(keyFile) is { Length: KeySize } known ? known : null;

    /// <summary>Another game of this user may create the key at the same time. The lock makes both use the first one.</summary>
    private byte[]? CreateKey(string file)
    {
        PrivateFiles.CreateFolder(Path.GetDirectoryName(file)!);
        using var fileLock = AcquireLock(file + ".lock");
        if (ReadKey() is { } known) return known;
        var temporaryFile = file + ".new";
        using (var stream = PrivateFiles.Open(temporaryFile, FileMode.Create, FileAccess.Write, FileShare.None))
        {
            stream.Write(RandomNumberGenerator.GetBytes(KeySize));
            stream.Flush(true);
        }
        File.Move(temporaryFile, file, overwrite: true);
        return ReadKey();
    }

    /// <summary>
    /// Opens a file exclusively as a lock. Moving a file to an unused name would be no lock, since two processes can find it unused.
    /// </summary>
    private static FileStream AcquireLock(string file)
    {
        for (var tries = 0; ; tries++)
        {
            try
            {
                return PrivateFiles.Open(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (tries < 200)
            {
                Thread.Sleep(5);
            }
        }
    }
}
