using System.Globalization;

namespace Pawnhollow;

/// <summary>Content of a backup: the storage keys, each with its value as JSON.</summary>
[Stored("DataDumped")]
public sealed class DataDumped : ISerializationCallbacks
{
    // The serializer writes fields before properties. Mark the backing field, so that the name comes first in the file.
    [field: Stored("backupName")] public string BackupName { get; set; } = "";

    [Stored("dateTimeSerialized")] private string dateTimeSerialized = "";
    [Stored("dataKeys")] private List<string> dataKeys = [];
    [Stored("dataValues")] private List<string> dataValues = [];

    /// <summary>In UTC.</summary>
    public DateTime TimeStamp { get; set; }

    public Dictionary<string, string> Data { get; init; } = [];

    void ISerializationCallbacks.BeforeWriting() =>
        (dateTimeSerialized, dataKeys, dataValues) = (TimeStamp.ToString("u", CultureInfo.InvariantCulture), [.. Data.Keys], [.. Data.Values]);

    void ISerializationCallbacks.AfterReading()
    {
        _ = DateTime.TryParse(dateTimeSerialized, CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal, out var time);
        TimeStamp = time;
        if (dataKeys.Count != dataValues.Count || dataKeys.Distinct().Count() != dataKeys.Count)
            throw new UnreadableDataException($"The backup has {dataKeys.Distinct().Count()} different keys, but {dataValues.Count} values.");
        foreach (var (key, value) in dataKeys.Zip(dataValues)) Data[key] = value;
    }
}
