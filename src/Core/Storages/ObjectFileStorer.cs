using System.Text;

namespace Pawnhollow.Core;

/// <summary>
/// Keeps an object in a file of the data folder, and beside it how that file was when it was last read whole. A damaged file is
/// kept under another name before anything can overwrite it, and as much as there is of it is given back.
/// </summary>
/// <remarks>With streaming, the object does not become one long text on its way, so nobody can be told that text.</remarks>
public sealed class ObjectFileStorer(ISerializer<string> serializer, DataFolder folder, string name, Log log, bool enableStreaming = false)
    : IObjectFileStorer
{
    private static readonly UTF8Encoding Strict = new(false, true);

    private readonly JsonTextSerializer? streamer = !enableStreaming ? null : serializer as JsonTextSerializer
        ?? throw new InvalidOperationException("enabledStreaming is only possible on JsonTextSerializer for now");

    private bool forgetsCopies;
    private bool hasCopy;

    /// <summary>Whether the file could not be read, so that it is left as it is.</summary>
    private bool leavesFile;

    public string Path => folder.PathOf(name);

    /// <summary>
    /// Whether each save also takes what has gone from the file out of the copy beside it, such as the name of a child who has left.
    /// </summary>
    public bool UpdatesBackupOnSave { get; init; }

    public void SaveObject<T>(T value, Action<string>? written = null) => Save(value, written, bytes => folder.Write(name, bytes));

    public void SaveObjectSoon<T>(T value, Action<string>? written = null) => Save(value, written, bytes => folder.WriteSoon(name, bytes));

    public void ForgetCopies() => forgetsCopies = true;

    public T LoadObject<T>()
    {
        if (Find(name) is not { } bytes) return Recall<T>();
        try
        {
            var found = Read<T>(bytes);
            KeepCopy(bytes);
            return found;
        }
        catch (UnreadableDataException exception)
        {
            return Rescue<T>(bytes, exception);
        }
    }

    public bool LeaveAlone() => leavesFile = true;

    public void CheckWhole(object? value) => serializer.Serialize(value);

    public void Check(object value) => (serializer as FieldJsonSerializer)?.Check(value);

    public override string ToString() => $"{nameof(ObjectFileStorer)}: {Path}";

    private void Save<T>(T value, Action<string>? written, Action<byte[]> write)
    {
        if (streamer is not null)
        {
            using var bytes = new MemoryStream();
            using (var writer = new StreamWriter(bytes)) streamer.Serialize(value, writer);
            Write(bytes.ToArray(), write);
            return;
        }
        var text = serializer.Serialize(value);
        if (string.IsNullOrEmpty(text)) throw new IOException($"null or empty serialized string {text}. {Path} stays as it was.");
        Write(Encoding.UTF8.GetBytes(text), write);
        written?.Invoke(text);
    }

    private void Write(byte[] text, Action<byte[]> write)
    {
        var bytes = TrailingChecksum.Close(text);
        if (leavesFile) folder.ProtectFile(name);
        write(bytes);
        if (leavesFile) return;
        if (UpdatesBackupOnSave || forgetsCopies || !hasCopy) KeepCopy(bytes);
        if (!forgetsCopies) return;
        folder.DeleteCopies(name);
        forgetsCopies = false;
    }

    private void KeepCopy(byte[] bytes)
    {
        folder.WriteSoon(DataFolder.BackupNameOf(name), bytes);
        hasCopy = true;
    }

    private byte[]? Find(string file)
    {
        try
        {
            if (folder.Read(file) is not { } bytes) return null;
            if (TrailingChecksum.Mend(bytes) is not { } mended) return bytes;
            log.Warn($"One bit of {file} was not as it had been written, and is mended.");
            return mended;
        }
        catch (Exception exception) when (leavesFile && exception is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    private T Read<T>(byte[] bytes)
    {
        if (bytes.Length == 0) throw new UnreadableDataException($"null or empty file  under {Path}");
        try
        {
            return (streamer is null
                ? serializer.Deserialize<T>(Strict.GetString(bytes).TrimStart('\uFEFF'))
                : streamer.Deserialize<T>(new StreamReader(new MemoryStream(bytes), Strict)))
                ?? throw new UnreadableDataException($"There is no {typeof(T).Name} in it.");
        }
        catch (DecoderFallbackException exception)
        {
            throw new UnreadableDataException($"Its byte {exception.Index} belongs to no letter.");
        }
    }

    /// <summary>
    /// Saves what can be saved of a damaged file. When its end is missing, the copy of the last time takes its place if that holds more.
    /// </summary>
    private T Rescue<T>(byte[] bytes, UnreadableDataException exception)
    {
        var damage = bytes.Length == 0
            ? $"{Path} is empty."
            : $"{Path} is damaged and was kept as {folder.BackUpDamaged(name)}. {exception.Message}";
        var lost = new List<string>();
        var isTorn = true;
        var text = Encoding.UTF8.GetString(bytes);
        var found = serializer is FieldJsonSerializer json ? json.Salvage<T>(text, lost.Add, out isTorn) : default;
        if (isTorn && Last<T>() is { } last && (found is null || serializer.Serialize(found).Length < serializer.Serialize(last).Length))
        {
            log.Warn($"{damage} It is again as it was when it was last read.");
            return last;
        }
        if (found is null) throw bytes.Length == 0 ? exception : new UnreadableDataException(damage);
        log.Warn($"{damage} The rest was read. Lost: {string.Join("; ", lost.Take(10).DefaultIfEmpty("nothing"))}.");
        return found;
    }

    /// <summary>
    /// Takes the copy of the last time for a file that is gone. The game deletes a file together with its copy, so where a copy is left,
    /// the disk has lost the file.
    /// </summary>
    private T Recall<T>()
    {
        if (Last<T>() is not { } last) throw NotFound();
        log.Warn($"{Path} can't be reached. It is again as it was when it was last read.");
        return last;
    }

    private T? Last<T>()
    {
        try
        {
            return Find(DataFolder.BackupNameOf(name)) is { } bytes ? Read<T>(bytes) : default;
        }
        catch (UnreadableDataException)
        {
            return default;
        }
    }

    private IOException NotFound() => Directory.Exists(System.IO.Path.GetDirectoryName(Path))
        ? new FileNotFoundException($"{Path} does not exist.", Path)
        : new DirectoryNotFoundException($"The folder of {Path} does not exist.");
}
