using System.Text;

namespace Pawnhollow.Core;

/// <summary>
/// Stores an object in a file of the data folder, with a backup of the last intact version. A corrupt file is copied under another name
/// before it can be overwritten, and as much of it as possible is recovered.
/// </summary>
/// <remarks>With streaming, the object never is one long text in memory, so the `written` callbacks are not called.</remarks>
public sealed class ObjectFileStorer(ISerializer<string> serializer, DataFolder folder, string name, Log log, bool enableStreaming = false)
    : IObjectFileStorer
{
    private static readonly UTF8Encoding Strict = new(false, true);

    private readonly JsonTextSerializer? streamer = !enableStreaming ? null : serializer as JsonTextSerializer
        ?? throw new InvalidOperationException("enabledStreaming is only possible on JsonTextSerializer for now");

    private bool cleansBackups;
    private bool hasBackup;

    /// <summary>Whether the file was unavailable and must not be overwritten.</summary>
    private bool protectsFile;

    public string Path => folder.PathOf(name);

    /// <summary>
    /// Whether each save updates the backup too, so that deleted data, such as the name of a removed child, is gone from both.
    /// </summary>
    public bool UpdatesBackupOnSave { get; init; }

    public void SaveObject<T>(T value, Action<string>? written = null) => Save(value, written, bytes => folder.Write(name, bytes));

    public void SaveObjectSoon<T>(T value, Action<string>? written = null) => Save(value, written, bytes => folder.WriteSoon(name, bytes));

    public void ForgetCopies() => cleansBackups = true;

    public T LoadObject<T>()
    {
        if (ReadRepaired(name) is not { } bytes) return LoadBackup<T>();
        try
        {
            var found = Read<T>(bytes);
            WriteBackup(bytes);
            return found;
        }
        catch (UnreadableDataException exception)
        {
            return Recover<T>(bytes, exception);
        }
    }

    public bool ProtectFile() => protectsFile = true;

    public void CheckSerializable(object? value) => serializer.Serialize(value);

    public void CheckType(object value) => (serializer as FieldJsonSerializer)?.CheckType(value);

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
        if (string.IsNullOrEmpty(text)) throw new IOException($"The serializer returned no text. {Path} stays unchanged.");
        Write(Encoding.UTF8.GetBytes(text), write);
        written?.Invoke(text);
    }

    private void Write(byte[] text, Action<byte[]> write)
    {
        var bytes = TrailingChecksum.Append(text);
        if (protectsFile) folder.ProtectFile(name);
        write(bytes);
        if (protectsFile) return;
        if (UpdatesBackupOnSave || cleansBackups || !hasBackup) WriteBackup(bytes);
        if (!cleansBackups) return;
        folder.DeleteCopies(name);
        cleansBackups = false;
    }

    private void WriteBackup(byte[] bytes)
    {
        folder.WriteSoon(DataFolder.BackupNameOf(name), bytes);
        hasBackup = true;
    }

    private byte[]? ReadRepaired(string file)
    {
        try
        {
            if (folder.Read(file) is not { } bytes) return null;
            if (TrailingChecksum.Repair(bytes) is not { } mended) return bytes;
            log.Warn($"One bit of {file} was damaged and has been repaired.");
            return mended;
        }
        catch (Exception exception) when (protectsFile && exception is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    private T Read<T>(byte[] bytes)
    {
        if (bytes.Length == 0) throw new UnreadableDataException($"{Path} is empty.");
        try
        {
            return (streamer is null
                ? serializer.Deserialize<T>(Strict.GetString(bytes).TrimStart('\uFEFF'))
                : streamer.Deserialize<T>(new StreamReader(new MemoryStream(bytes), Strict)))
                ?? throw new UnreadableDataException($"It contains no {typeof(T).Name}.");
        }
        catch (DecoderFallbackException exception)
        {
            throw new UnreadableDataException($"Byte {exception.Index} is invalid in UTF-8.");
        }
    }

    /// <summary>Recovers as much as possible of a damaged file. If its end is missing, returns the backup if that contains more.</summary>
    private T Recover<T>(byte[] bytes, UnreadableDataException exception)
    {
        var damage = bytes.Length == 0
            ? $"{Path} is empty."
            : $"{Path} is damaged and was kept as {folder.BackUpDamaged(name)}. {exception.Message}";
        var lost = new List<string>();
        var isTorn = true;
        var text = Encoding.UTF8.GetString(bytes);
        var found = serializer is FieldJsonSerializer json ? json.Salvage<T>(text, lost.Add, out isTorn) : default;
        if (isTorn && ReadBackup<T>() is { } backup && (found is null || serializer.Serialize(found).Length < serializer.Serialize(backup).Length))
        {
            log.Warn($"{damage} Its backup was loaded.");
            return backup;
        }
        if (found is null) throw bytes.Length == 0 ? exception : new UnreadableDataException(damage);
        log.Warn($"{damage} The rest was recovered. Lost: {string.Join("; ", lost.Take(10).DefaultIfEmpty("nothing"))}.");
        return found;
    }

    /// <summary>
    /// Loads the backup of a missing file. The game deletes a file together with its backup, so if only the backup is left, the disk has
    /// lost the file.
    /// </summary>
    private T LoadBackup<T>()
    {
        if (ReadBackup<T>() is not { } backup) throw NotFound();
        log.Warn($"{Path} is unavailable. Its backup was loaded.");
        return backup;
    }

    private T? ReadBackup<T>()
    {
        try
        {
            return ReadRepaired(DataFolder.BackupNameOf(name)) is { } bytes ? Read<T>(bytes) : default;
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
