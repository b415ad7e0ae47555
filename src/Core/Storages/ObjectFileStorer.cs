using System.Text;

namespace Pawnhollow.Core;

/// <summary>Stores an object in a <see cref="MirroredFile"/> of the data folder.</summary>
public sealed class ObjectFileStorer(ISerializer<string> serializer, DataFolder folder, string name, Log log) : IObjectFileStorer
{
    private const int MaxLoggedLosses = 10;

    private static readonly UTF8Encoding Strict = new(false, true);

    private readonly MirroredFile file = new(folder, name, log);

    /// <summary>Whether the next save deletes the copies of damaged files.</summary>
    private bool deletesCopies;

    /// <summary>Whether to continue without a file that can't be read.</summary>
    private bool ignoresReadErrors;

    /// <summary>Whether the file was unavailable and must not be overwritten.</summary>
    private bool protectsFile;

    public void SaveObject<T>(T value, Action<string>? written = null) => Save(value, written, text => file.Write(text));

    public void SaveObjectSoon<T>(T value, Action<string>? written = null) => Save(value, written, text => file.WriteSoon(text));

    public void ForgetCopies() => deletesCopies = true;

    public T LoadObject<T>() => LoadObject<T>(out _);

    /// <param name="bytes">The file from which the object was loaded. If only parts were readable, these as a new file.</param>
    public T LoadObject<T>(out byte[] bytes)
    {
        var found = file.Read<T>(Read, Parse<T>, value => serializer.Serialize(value).Length);
        if (found.Value is not { } value) throw found.Damage.Length > 0 ? new UnreadableDataException(found.Damage) : NotFound();
        bytes = found.Bytes ?? TrailingChecksum.Append(Encoding.UTF8.GetBytes(serializer.Serialize(value)));
        return value;
    }

    public bool ProtectFile()
    {
        string[] both = [name, DataFolder.BackupNameOf(name)];
        foreach (var one in both) folder.SetAsideUnreadable(one);
        protectsFile = !both.All(folder.CanRead);
        return ignoresReadErrors = true;
    }

    public void CheckSerializable(object? value) => serializer.Serialize(value);

    public void CheckType(object value) => (serializer as FieldJsonSerializer)?.CheckType(value);

    public override string ToString() => $"{nameof(ObjectFileStorer)}: {folder.PathOf(name)}";

    private void Save<T>(T value, Action<string>? written, Action<byte[]> write)
    {
        var text = serializer.Serialize(value);
        if (string.IsNullOrEmpty(text)) throw new IOException($"The serializer returned no text. {name} stays unchanged.");
        if (protectsFile) folder.ProtectFile(name);
        write(Encoding.UTF8.GetBytes(text));
        if (deletesCopies && !protectsFile)
        {
            folder.DeleteCopies(name);
            deletesCopies = false;
        }
        written?.Invoke(text);
    }

    private byte[]? Read(string one)
    {
        try
        {
            return folder.Read(one);
        }
        catch (Exception exception) when (ignoresReadErrors && exception is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    private T? Parse<T>(byte[] bytes, out string? damage)
    {
        damage = null;
        try
        {
            if (serializer.Deserialize<T>(Strict.GetString(bytes).TrimStart('\uFEFF')) is { } found) return found;
            damage = $"It contains no {typeof(T).Name}.";
        }
        catch (DecoderFallbackException exception)
        {
            damage = $"Byte {exception.Index} is invalid in UTF-8.";
        }
        catch (UnreadableDataException exception)
        {
            damage = exception.Message;
        }
        if (serializer is not FieldJsonSerializer json) return default;
        var lost = new List<string>();
        var rest = json.Salvage<T>(Encoding.UTF8.GetString(bytes), lost.Add);
        damage += $" Lost: {string.Join("; ", lost.Take(MaxLoggedLosses).DefaultIfEmpty("nothing"))}.";
        return rest;
    }

    private IOException NotFound() => Directory.Exists(Path.GetDirectoryName(folder.PathOf(name)))
        ? new FileNotFoundException($"{folder.PathOf(name)} does not exist.", folder.PathOf(name))
        : new DirectoryNotFoundException($"The folder of {folder.PathOf(name)} does not exist.");
}
