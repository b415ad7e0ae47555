using System.Text;

namespace Pawnhollow.Core;

/// <summary>
/// Keeps an object in a file of the data folder. A damaged file is kept under another name before anything can overwrite it,
/// and what can still be read from it is given back.
/// </summary>
public sealed class ObjectFileStorer(ISerializer<string> serializer, DataFolder folder, string name, Log log) : IObjectFileStorer
{
    public string Path => folder.PathOf(name);

    public void SaveObject<T>(T value, Action<string>? written = null)
    {
        var text = Serialize(value);
        folder.Write(name, Encoding.UTF8.GetBytes(text));
        written?.Invoke(text);
    }

    public void SaveObjectSoon<T>(T value, Action<string>? written = null)
    {
        var text = Serialize(value);
        folder.WriteSoon(name, Encoding.UTF8.GetBytes(text));
        written?.Invoke(text);
    }

    public T LoadObject<T>()
    {
        var bytes = folder.Read(name) ?? throw NotFound();
        var text = Encoding.UTF8.GetString(bytes).TrimStart('\uFEFF');
        if (text.Length == 0) throw new UnreadableDataException($"{Path} is empty.");
        try
        {
            return serializer.Deserialize<T>(text) ?? throw new UnreadableDataException($"There is no {typeof(T).Name} in it.");
        }
        catch (UnreadableDataException exception)
        {
            return Salvage<T>(text, exception);
        }
    }

    public void Check(object value) => (serializer as FieldJsonSerializer)?.Check(value);

    public override string ToString() => $"{nameof(ObjectFileStorer)}: {Path}";

    private string Serialize<T>(T value)
    {
        var text = serializer.Serialize(value);
        return text.Length > 0 ? text : throw new IOException($"{typeof(T).Name} became an empty text; {Path} stays as it was.");
    }

    private T Salvage<T>(string text, UnreadableDataException exception)
    {
        var copy = folder.KeepCopy(name);
        var lost = new List<string>();
        var found = serializer is FieldJsonSerializer json ? json.Salvage<T>(text, lost.Add) : default;
        if (found is null) throw new UnreadableDataException($"{Path} can't be read and was kept as {copy}. {exception.Message}");
        log.Warn($"{Path} is damaged and was kept as {copy}. {exception.Message} Lost: {string.Join("; ", lost.Take(10))}. The rest was read.");
        return found;
    }

    private IOException NotFound() => Directory.Exists(System.IO.Path.GetDirectoryName(Path))
        ? new FileNotFoundException($"{Path} does not exist.", Path)
        : new DirectoryNotFoundException($"The folder of {Path} does not exist.");
}
