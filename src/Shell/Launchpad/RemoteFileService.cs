using System.Net.Http;

namespace Pawnhollow.Shell;

/// <summary>
/// Fetches the files that the configuration names, each once: from then on it is read from here. What nobody can read is not kept, so that
/// no broken file stays. All work on them is done off the frame.
/// </summary>
public sealed class RemoteFileService(BackendSettings backend, WebRequests web, DataFolder data, Display display, Log log)
{
    private const string RemoteFolderName = "remoteFiles";

    /// <summary>In bytes. Nothing that is worth waiting for is larger.</summary>
    private const int LargestFile = 16 << 20;

    private const int LongestName = 100;

    /// <summary>
    /// The last part of an address, with nothing in it that a system could refuse or take for a way out. Empty when there is none.
    /// </summary>
    public static string NameOf(string address)
    {
        var last = address[(address.LastIndexOfAny(['/', '\\']) + 1)..];
        var name = string.Concat(last.Take(LongestName).Select(sign => char.IsAsciiLetterOrDigit(sign) || sign is '.' or '-' or '_' ? sign : '_'));
        return name.Trim('.').Length > 0 ? name : "";
    }

    /// <summary>The bytes of a file.</summary>
    public Task<Result<byte[], Exception>> LoadFile(string url, string fileName, bool skipCache = false) =>
        Load(url, fileName, bytes => bytes, skipCache);

    /// <summary>A PNG or JPEG file. Dispose the picture when nobody shows it any more.</summary>
    public Task<Result<Picture, Exception>> GetSprite(string url, string fileName, bool skipCache = false) =>
        Load(url, fileName, bytes => display.Pictures.Read(fileName, bytes), skipCache);

    /// <summary>Music from an MP3 file, which is kept as WAV.</summary>
    public Task<Result<Sound, Exception>> GetAudioFile(string url, string fileName, bool skipCache = false)
    {
        // Its folder says how loud it is.
        var name = $"music/{fileName}";
        return Load(url, WavWriter.NameOf(fileName), path => new Sound(name, () => File.OpenRead(path)), (bytes, path) =>
        {
            if (!Keep(path, file => WavWriter.Write(file, bytes))) return new Sound(name, () => new MemoryStream(bytes));
            return new Sound(name, () => File.OpenRead(path));
        }, skipCache);
    }

    /// <summary>What a file holds. The reader is called on another thread, and fails when it can make nothing of the bytes.</summary>
    public Task<Result<T, Exception>> Load<T>(string url, string fileName, Func<byte[], T> read, bool skipCache = false) =>
        Load(url, fileName, path => read(File.ReadAllBytes(path)), (bytes, path) =>
        {
            var made = read(bytes);
            Keep(path, file => file.Write(bytes));
            return made;
        }, skipCache);

    private async Task<Result<T, Exception>> Load<T>(
        string url, string fileName, Func<string, T> fromStore, Func<byte[], string, T> fromUrl, bool skipCache)
    {
        try
        {
            var path = PathOf(fileName);
            if (!skipCache && File.Exists(path))
            {
                try
                {
                    return await Work(() => fromStore(path));
                }
                catch (Exception exception) when (exception is not OperationCanceledException)
                {
                    log.Warn($"{path} can't be read, and is fetched again: {exception.Message}");
                }
            }
            var answer = await web.Send(new HttpRequestMessage(HttpMethod.Get, AddressOf(url)), largest: LargestFile);
            return await Work(() => fromUrl(answer.Bytes, path));
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            return exception;
        }
    }

    /// <summary>All files come from where the family keeps them, whatever the configuration says. It may leave that part away.</summary>
    private Uri AddressOf(string url)
    {
        if (!Uri.TryCreate(backend.Addresses.Files, UriKind.Absolute, out var files)) throw new InvalidOperationException("There is no address of files.");
        return Uri.TryCreate(files, url, out var address) && address.GetLeftPart(UriPartial.Authority) == files.GetLeftPart(UriPartial.Authority)
            ? address
            : throw new ArgumentException($"\"{url}\" does not lie at {files}.", nameof(url));
    }

    private string PathOf(string fileName) => fileName.AsSpan().ContainsAny('/', '\\') || NameOf(fileName) is not { Length: > 0 } name
        ? throw new ArgumentException($"\"{fileName}\" is no name of a file.", nameof(fileName))
        : data.PathOf($"{RemoteFolderName}/{name}");

    /// <summary>As a whole, or not at all. Whoever wants the file now has it also when the disk is full.</summary>
    private bool Keep(string path, Action<Stream> write)
    {
        try
        {
            OwnerFiles.CreateFolder(Path.GetDirectoryName(path)!);
            var unfinished = path + ".new";
            using (var file = OwnerFiles.Open(unfinished, FileMode.Create, FileAccess.Write, FileShare.None)) write(file);
            File.Move(unfinished, path, true);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            log.Warn($"{path} is fetched again the next time: {exception.Message}");
            return false;
        }
    }
}
