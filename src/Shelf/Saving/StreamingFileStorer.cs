namespace Pawnhollow.Shelf;

/// <summary>
/// Stores an object in a <see cref="MirroredFile"/> without turning it into one long text. So the `written` callbacks are not called.
/// </summary>
public sealed class StreamingFileStorer(JsonTextSerializer serializer, DataFolder folder, string name, Log log) : IObjectFileStorer
{
    private readonly MirroredFile file = new(folder, name, log);

    public void SaveObject<T>(T value, Action<string>? written = null) => file.Write(Serialize(value));

    public void SaveObjectSoon<T>(T value, Action<string>? written = null) => file.WriteSoon(Serialize(value));

    public T LoadObject<T>() => file.Read<T>(folder.Read, Parse<T>, _ => 0) switch
    {
        { Value: { } found } => found,
        { Damage: { Length: > 0 } damage } => throw new UnreadableDataException(damage),
        _ => throw new FileNotFoundException($"{folder.PathOf(name)} does not exist."),
    };

    public void CheckType(object value)
    {
    }

    private byte[] Serialize<T>(T value)
    {
        using var bytes = new MemoryStream();
        using (var writer = new StreamWriter(bytes)) serializer.Serialize(value, writer);
        return bytes.ToArray();
    }

    private T? Parse<T>(byte[] bytes, out string? damage)
    {
        damage = null;
        try
        {
            if (serializer.Deserialize<T>(new StreamReader(new MemoryStream(bytes))) is { } found) return found;
            damage = $"It contains no {typeof(T).Name}.";
        }
        catch (UnreadableDataException exception)
        {
            damage = exception.Message;
        }
        return default;
    }
}
