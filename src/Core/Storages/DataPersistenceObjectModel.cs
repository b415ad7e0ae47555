using Newtonsoft.Json;

namespace Pawnhollow.Core;

/// <summary>Content of a storage file: the keys, and the objects with their type names.</summary>
[Stored("DataPersistenceObjectModel")]
public sealed class DataPersistenceObjectModel : ISerializationCallbacks
{
    [Stored("dataKeys"), JsonIgnore] private List<string> dataKeys = [];

    [Stored("dataValues"), StoredWithType, JsonIgnore] private List<object?> dataValues = [];

    [JsonProperty("_data")] public Dictionary<string, object?> Data { get; private set; } = [];

    void ISerializationCallbacks.BeforeWriting()
    {
        dataKeys = [.. Data.Keys];
        dataValues = [.. Data.Values];
    }

    void ISerializationCallbacks.AfterReading()
    {
        foreach (var (key, value) in dataKeys.Zip(dataValues))
        {
            if (key is not null) Data[key] = value;
        }
        dataKeys = [];
        dataValues = [];
    }
}
