using System.Buffers.Binary;
using System.Net.Http;

namespace Pawnhollow.Family;

/// <summary>
/// Fetches the files that the configuration names, each once: from then on it is read from here. What can't be read is not kept, so that
/// no broken file stays. All work on them is done off the frame.
/// </summary>
public sealed class RemoteFileService(BackendSettings backend, WebRequests web, DataFolder data, Display display, Log log)
{
    private const string RemoteFolderName = "remoteFiles";

    /// <summary>In bytes. Nothing that the start waits for is larger.</summary>
    private const int LargestFile = 8 << 20;
    private const int LargestFilm = 64 << 20;

    /// <summary>In seconds, for a whole file.</summary>
    private const double Timeout = 10;
    private const double FilmTimeout = 120;

    private const int LongestName = 200;

    /// <summary>What an address calls its file.</summary>
    public static string NameOf(string address) => address[(address.LastIndexOf('/') + 1)..];

    /// <summary>Forgets all of them, so that each is fetched again.</summary>
    public void ClearCacheDirectory()
    {
        foreach (var name in data.Names(RemoteFolderName).ToArray()) data.Delete(name);
    }

    /// <summary>Forgets one, which is no good after all.</summary>
    public void Forget(string fileName) => data.Delete(PlaceOf(fileName));

    /// <summary>A PNG or JPEG file. The caller disposes the picture when it is not shown any more.</summary>
    public Task<Result<Picture, Exception>> GetSprite(string url, string fileName, bool skipCache = false) =>
        Load(url, fileName, bytes => display.Pictures.Read(fileName, bytes), skipCache);

    /// <summary>Music from an MP3 file, which is kept as WAV.</summary>
    public Task<Result<Sound, Exception>> GetAudioFile(string url, string fileName, bool skipCache = false)
    {
        // Its folder says how loud it is.
        var name = $"music/{fileName}";
        return Load(url, WavWriter.NameOf(fileName), path => new Sound(name, () => File.OpenRead(path)), (bytes, path) =>
        {
            var isKept = Keep(path, file => WavWriter.Write(file, bytes));
            return new Sound(name, () => isKept ? File.OpenRead(path) : new MemoryStream(bytes));
        }, skipCache);
    }

    /// <summary>What a file holds. The reader is called on another thread, and fails when it can make nothing of the bytes.</summary>
    /// <param name="url">Where it lies. What all addresses of files have in common can be left away.</param>
    /// <param name="fileName">Under which it is kept. A new file needs a new name.</param>
    /// <param name="read">Makes something of its bytes.</param>
    /// <param name="skipCache">Fetches it also when it is here. Where that does not work, the old file stays for the next time.</param>
    /// <param name="isFilm">Whether it may be large, and the parent waits for it.</param>
    public Task<Result<T, Exception>> Load<T>(string url, string fileName, Func<byte[], T> read, bool skipCache = false, bool isFilm = false) =>
        Load(url, fileName, path => read(File.ReadAllBytes(path)), (bytes, path) =>
        {
            var made = read(bytes);
            Keep(path, file => file.Write(bytes));
            return made;
        }, skipCache, isFilm);

    private async Task<Result<T, Exception>> Load<T>(
        string url, string fileName, Func<string, T> fromStore, Func<byte[], string, T> fromUrl, bool skipCache = false, bool isFilm = false)
    {
        try
        {
            var path = data.PathOf(PlaceOf(fileName));
            if (!skipCache && File.Exists(path))
            {
                try
                {
                    return await Work(() => IsWhole(path) ? fromStore(path) : throw new InvalidDataException("It was cut off."));
                }
                catch (Exception exception) when (exception is not OperationCanceledException)
                {
                    log.Warn($"{path} can't be read, and is fetched again: {exception.Message}");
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

    /// <summary>Music and films say at their beginning how long they are. What is left of one could be played all the same.</summary>
    private static bool IsWhole(string path)
    {
        using var file = File.OpenRead(path);
        Span<byte> start = stackalloc byte[8];
        return file.ReadAtLeast(start, start.Length, false) < start.Length || !start.StartsWith("RIFF"u8)
            || file.Length >= start.Length + BinaryPrimitives.ReadUInt32LittleEndian(start[4..]);
    }

    /// <summary>All files come from where the family keeps them, whatever the configuration says. It may leave that part away.</summary>
    private Uri AddressOf(string url)
    {
        if (!Uri.TryCreate(backend.Addresses.Files, UriKind.Absolute, out var files))
            throw new InvalidOperationException("There is no address of files.");
        return Uri.TryCreate(files, url, out var address) && address.GetLeftPart(UriPartial.Authority) == files.GetLeftPart(UriPartial.Authority)
            ? address
            : throw new InvalidDataException($"\"{url}\" does not lie at {files}.");
    }

    /// <summary>Names come from outside: one that could lead to another folder is none, and signs that a system could refuse are replaced.</summary>
    private static string PlaceOf(string fileName)
    {
        if (fileName.AsSpan().ContainsAny('/', '\\') || fileName.Trim('.').Length == 0 || fileName.Length > LongestName)
            throw new InvalidDataException($"\"{fileName}\" is no name of a file.");
        var name = string.Concat(fileName.Select(sign => char.IsAsciiLetterOrDigit(sign) || sign is '.' or '-' ? sign : '_'));
        return $"{RemoteFolderName}/{name}";
    }

    /// <summary>As a whole, or not at all. The caller has the file also when the disk is full.</summary>
    private bool Keep(string path, Action<Stream> write)
    {
        try
        {
            if (!data.IsThere) throw new DirectoryNotFoundException("The data folder is away.");
            PrivateFiles.CreateFolder(Path.GetDirectoryName(path)!);
            Replace(path, write);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            log.Warn($"{path} is fetched again the next time: {exception.Message}");
            return false;
        }
    }

    private static void Replace(string path, Action<Stream> write)
    {
        // Two who fetch the same file at the same time do not write into each other's.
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
