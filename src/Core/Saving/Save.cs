namespace Pawnhollow.Core;

/// <summary>The save game of a profile: a record for each object of its world, as a text that only its saver can read.</summary>
[Stored("Save")]
public sealed class Save : ISerializationCallbacks
{
    private readonly Dictionary<string, string> records = [];

    /// <summary>The stored form: id, record, id, record, and so on.</summary>
    [Stored("saveEntities")] private List<string?> saveEntities = [];

    public IReadOnlyCollection<SaveEntity> Entities => [.. records.Select(record => new SaveEntity(record.Key, record.Value))];

    public bool ContainsSaveEntity(string guid) => records.ContainsKey(guid);

    public string GetSaveEntityData(string guid) =>
        records.GetValueOrDefault(guid) ?? throw new KeyNotFoundException($"The save has no record for \"{guid}\".");

    public void SetSaveEntityData(string guid, string record) => records[guid] = record;

    public void ClearSaveEntityData(string guid) => records.Remove(guid);

    public void Clear() => records.Clear();

    void ISerializationCallbacks.BeforeWriting()
    {
        saveEntities = new List<string?>(records.Count * 2);
        foreach (var (guid, record) in records)
        {
            saveEntities.Add(guid);
            saveEntities.Add(record);
        }
    }

    void ISerializationCallbacks.AfterReading()
    {
        records.Clear();
        for (var i = 0; i + 1 < saveEntities.Count; i += 2)
        {
            if (saveEntities[i] is { } guid && saveEntities[i + 1] is { } record) records[guid] = record;
        }
        saveEntities = [];
    }
}
