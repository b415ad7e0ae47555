namespace Pawnhollow.Core;

/// <summary>All that one child's world remembers: for each saved object its record, a text that only its saver understands.</summary>
[Stored("Save")]
public sealed class Save : ISerializationCallbacks
{
    private readonly Dictionary<string, string> records = [];

    /// <summary>The form in the file: identifier, record, identifier, record, and so on.</summary>
    [Stored("saveEntities")] private List<string?> saveEntities = [];

    public IReadOnlyCollection<SaveEntity> Entities => [.. records.Select(record => new SaveEntity(record.Key, record.Value))];

    public bool ContainsSaveEntity(string guid) => records.ContainsKey(guid);

    public string GetSaveEntityData(string guid) =>
        records.GetValueOrDefault(guid) ?? throw new KeyNotFoundException($"The save holds nothing for \"{guid}\".");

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
