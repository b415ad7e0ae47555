using Newtonsoft.Json;
using Newtonsoft.Json.Bson;

namespace Pawnhollow.Shelf;

/// <summary>Serialises objects to BSON (binary JSON), without type names.</summary>
public sealed class BsonTextSerializer : ISerializer<byte[]>
{
    private readonly JsonSerializer json = JsonSerializer.Create();

    public byte[] Serialize(object? value)
    {
        using var bytes = new MemoryStream();
        using var writer = new BsonDataWriter(bytes);
        json.Serialize(writer, value);
        return bytes.ToArray();
    }

    public T? Deserialize<T>(byte[] form)
    {
        using var reader = new BsonDataReader(new MemoryStream(form));
        try
        {
            return json.Deserialize<T>(reader);
        }
        catch (Exception exception)
        {
            throw JsonErrors.Describe(typeof(T), form.Length, exception);
        }
    }
}
