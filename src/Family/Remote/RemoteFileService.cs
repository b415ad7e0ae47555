using System.Buffers.Binary;

namespace Pawnhollow.Family;

/// <summary>
/// Downloads the files named by the remote configuration and caches them in the data folder. A file that can't be decoded is not cached, so
/// it is downloaded again. Decoding and disk access run off the main thread.
/// </summary>
public sealed class RemoteFileService(BackendSettings backend, WebRequests web, DataFolder data, Display display, Log log)
{
    private const string RemoteFolderName = "remoteFiles";

    /// <summary>Maximum size of a file that is no film, in bytes. Nothing that the start waits for is larger.</summary>
    private const int LargestFile = 8 << 20;

    /// <summary>Maximum size of a film, in bytes.</summary>
    private const int LargestFilm = 64 << 20;

    /// <summary>Time limit for the download of a file that is no film, in seconds.</summary>
    private const double Timeout = 10;

    /// <summary>Time limit for the download of a film, in seconds.</summary>
    private const double FilmTimeout = 120;

    private const int LongestName = 200;

    /// <summary>Returns the file name in a URL.</summary>
    public static string NameOf(string address) => address[(address.LastIndexOf('/') + 1)..];

    /// <summary>Deletes all cached files, so that each is downloaded again.</summary>
    public void ClearCacheDirectory()
    {
        foreach (var name in data.Names(RemoteFolderName).ToArray()) data.Delete(name);
    }

    /// <summary>Loads a PNG or JPEG file. The caller disposes the picture when it is no longer shown.</summary>
    public Task<Result<Picture, Exception>> GetSprite(string url, string fileName, bool skipCache = false) =>
        Load(url, fileName, bytes => display.Pictures.Read(fileName, bytes), skipCache);

    /// <summary>Loads music from an MP3 file and caches it as WAV.</summary>
    public Task<Result<Sound, Exception>> GetAudioFile(string url, string fileName, bool skipCache = false)
    {
        // The folder in a sound's name determines its volume.
        var name = $"music/{fileName}";
        return Load(url, WavWriter.NameOf(fileName), path => new Sound(name, () => File.OpenRead(path)), (bytes, path) =>
        {
            var isCached = WriteToCache(path, file => WavWriter.Write(file, bytes));
            return new Sound(name, () => isCached ? File.OpenRead(path) : new MemoryStream(bytes));
        }, skipCache);
    }

    /// <summary>Loads a file from the cache or the server and decodes it.</summary>
    /// <param name="url">Absolute, or relative to the file server.</param>
    /// <param name="fileName">Name in the cache. A changed file needs a new name.</param>
    /// <param name="read">Decodes the bytes on another thread; throws if they are invalid.</param>
    /// <param name="skipCache">Downloads the file even if it is cached. If that fails, the cached file stays for the next time.</param>
    /// <param name="isFilm">Allows a large file and a long download, because the parent waits for it.</param>
    public Task<Result<T, Exception>> Load<T>(string url, string fileName, Func<byte[], T> read, bool skipCache = false, bool isFilm = false) =>
        Load(url, fileName, path => read(File.ReadAllBytes(path)), (bytes, path) =>
        {
            var made = read(bytes);
            WriteToCache(path, file => file.Write(bytes));
            return made;
        }, skipCache, isFilm);

    private async Task<Result<T, Exception>> Load<T>(
        string url, string fileName, Func<string, T> fromStore, Func<byte[], string, T> fromUrl, bool skipCache = false, bool isFilm = false)
    {
        try
        {
            var path = data.PathOf(CachePathOf(fileName));
            if (!skipCache && File.Exists(path))
            {
                try
                {
                    return await Work(() => IsComplete(path) ? fromStore(path) : throw new InvalidDataException("It is truncated."));
                }
                catch (Exception exception) when (exception is not OperationCanceledException)
                {
                    log.Warn($"The cached file {path} is unreadable and is downloaded again: {exception.Message}");
                }
            }
            var answer = await web.Send(new HttpRequestMessage(HttpMethod.Get, AddressOf(url)),
                timeout: isFilm ? FilmTimeout : Timeout, followsRedirects: false, largest: isFilm ? LargestFilm : LargestFile);
            return await Work(() => fromUrl(answer.Bytes, path));
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            return exception;
        }
    }

    /// <summary>Checks the length in the RIFF header of music and films, because a truncated file could still be played.</summary>
    private static bool IsComplete(string path)
    {
        using var file = File.OpenRead(path);
        Span<byte> start = stackalloc byte[8];
        return file.ReadAtLeast(start, start.Length, false) < start.Length || !start.StartsWith("RIFF"u8)
            || file.Length >= start.Length + BinaryPrimitives.ReadUInt32LittleEndian(start[4..]);
    }

    /// <summary>Resolves a URL against the file server. Rejects other servers, whatever the configuration says.</summary>
    private Uri AddressOf(string url)
    {
        if (!Uri.TryCreate(backend.Addresses.Files, UriKind.Absolute, out var files))
            throw new InvalidOperationException("The settings file has no valid address of the file server.");
        return Uri.TryCreate(files, url, out var address) && address.GetLeftPart(UriPartial.Authority) == files.GetLeftPart(UriPartial.Authority)
            ? address
            : throw new InvalidDataException($"\"{url}\" is not on the file server {files}.");
    }

    /// <summary>
    /// Returns the cache path of a file. The name comes from a server: rejects path separators, and replaces characters that a file system
    /// could refuse.
    /// </summary>
    private static string CachePathOf(string fileName)
    {
        if (fileName.AsSpan().ContainsAny('/', '\\') || fileName.Trim('.').Length == 0 || fileName.Length > LongestName)
            throw new InvalidDataException($"\"{fileName}\" is not a valid file name.");
        var name = string.Concat(fileName.Select(sign => char.IsAsciiLetterOrDigit(sign) || sign is '.' or '-' ? sign : '_'));
        return $"{RemoteFolderName}/{name}";
    }

    /// <summary>
    /// Writes a file to the cache, completely or not at all. Returns false if that fails, for example when the disk is full; the caller
    /// still has the data.
    /// </summary>
    private bool WriteToCache(string path, Action<Stream> write)
    {
        try
        {
            if (!data.Exists) throw new DirectoryNotFoundException("The data folder is unavailable.");
            PrivateFiles.CreateFolder(Path.GetDirectoryName(path)!);
            Replace(path, write);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            log.Warn($"Could not write {path} to the cache. It is downloaded again the next time: {exception.Message}");
            return false;
        }
    }

    private static void Replace(string path, Action<Stream> write)
    {
        // One temporary file per thread, in case the same file is downloaded twice at the same time.
        var unfinished = $"{path}.{Environment.CurrentManagedThreadId}.new";
        try
        {
            using (var file = PrivateFiles.Open(unfinished, FileMode.Create, FileAccess.Write, FileShare.None)) write(file);
            File.Move(unfinished, path, true);
        }
        catch
        {
            File.Delete(unfinished);
            throw;
        }
    }
}
