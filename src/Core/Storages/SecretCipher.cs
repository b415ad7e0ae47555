using System.Security.Cryptography;
using System.Text;

namespace Pawnhollow.Core;

/// <summary>
/// Encrypts secrets for the user of this computer, so that a copy of the data folder signs nobody in. Windows has a key for that. Elsewhere the
/// game makes one of its own, in a file that only the user can read: the keychains of other systems would ask a child for a password, or take
/// the game for a stranger after each update.
/// </summary>
public sealed class SecretCipher(Game game)
{
    private const int KeySize = 32;

    /// <summary>Begins what was encrypted with the file. No text begins so.</summary>
    private const byte Mark = 1;

    private const int NonceSize = 12;
    private const int TagSize = 16;
    private const int HeadSize = 1 + NonceSize + TagSize;

    private readonly string? keyFile = game.Settings.KeyFolder is { } folder && AesGcm.IsSupported ? Path.Combine(folder, "secrets.key") : null;
    private byte[]? key;
    private bool isFailing;

    /// <summary>Where no key can be kept the text stays as it is, or somebody would have to sign in at each start.</summary>
    /// <param name="name">What the secret is called. Under another name it can't be opened.</param>
    /// <param name="text">What nobody else may read.</param>
    public byte[] Encrypt(string name, string text)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        if (OperatingSystem.IsWindows()) return ProtectedData.Protect(bytes, null, DataProtectionScope.CurrentUser);
        if (!HasKey()) return bytes;
        var closed = new byte[HeadSize + bytes.Length];
        closed[0] = Mark;
        var nonce = closed.AsSpan(1, NonceSize);
        RandomNumberGenerator.Fill(nonce);
        using var cipher = new AesGcm(key!, TagSize);
        cipher.Encrypt(nonce, bytes, closed.AsSpan(HeadSize), closed.AsSpan(1 + NonceSize, TagSize), Encoding.UTF8.GetBytes(name));
        return closed;
    }

    /// <summary>Fails with a <see cref="CryptographicException"/> when it belongs to another user, or is damaged.</summary>
    public string Decrypt(string name, byte[] closed)
    {
        if (OperatingSystem.IsWindows()) return Encoding.UTF8.GetString(ProtectedData.Unprotect(closed, null, DataProtectionScope.CurrentUser));
        if (IsPlain(closed)) return Encoding.UTF8.GetString(closed);
        if (closed.Length < HeadSize) throw new CryptographicException($"It has only {closed.Length} bytes.");
        if (!HasKey()) throw new CryptographicException($"There is no key in {keyFile ?? "any file"}.");
        var bytes = new byte[closed.Length - HeadSize];
        using var cipher = new AesGcm(key!, TagSize);
        cipher.Decrypt(closed.AsSpan(1, NonceSize), closed.AsSpan(HeadSize), closed.AsSpan(1 + NonceSize, TagSize), bytes, Encoding.UTF8.GetBytes(name));
        return Encoding.UTF8.GetString(bytes);
    }

    /// <summary>Whether it was written without a key, as by earlier versions, although there is one.</summary>
    public bool IsOutdated(byte[] closed) => !OperatingSystem.IsWindows() && IsPlain(closed) && HasKey();

    private static bool IsPlain(byte[] closed) => closed is not [Mark, ..];

    private bool HasKey()
    {
        if (key is not null || keyFile is null) return key is not null;
        try
        {
            key = ReadKey() ?? MakeKey(keyFile);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            if (!isFailing) game.Log.Error(exception, $"The key of all secrets in {keyFile}, without which they lie as they are");
            isFailing = true;
        }
        return key is not null;
    }

    /// <summary>Null when there is none, or not a whole one.</summary>
    private byte[]? ReadKey() => File.Exists(keyFile) && File.ReadAllBytes(keyFile) is { Length: KeySize } known ? known : null;

    /// <summary>Another game of this user may do the same at this moment. Then the first of them gives both their key.</summary>
    private byte[]? MakeKey(string file)
    {
        PrivateFiles.CreateFolder(Path.GetDirectoryName(file)!);
        using var turn = Wait(file + ".lock");
        if (ReadKey() is { } known) return known;
        var draft = file + ".new";
        using (var stream = PrivateFiles.Open(draft, FileMode.Create, FileAccess.Write, FileShare.None))
        {
            stream.Write(RandomNumberGenerator.GetBytes(KeySize));
            stream.Flush(true);
        }
        File.Move(draft, file, overwrite: true);
        return ReadKey();
    }

    /// <summary>Moving a file to a place that is free is no such turn: two can find it free.</summary>
    private static FileStream Wait(string file)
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
