using System.Globalization;

namespace Pawnhollow;

/// <summary>All that was stored at some moment: keys, and beside each its value as JSON.</summary>
[Stored("DataDumped")]
public sealed class DataDumped : ISerializationCallbacks
{
    // Fields are written before properties, and here the order counts.
    [field: Stored("backupName")] public string BackupName { get; set; } = "";

    [Stored("dateTimeSerialized")] private string dateTimeSerialized = "";
    [Stored("dataKeys")] private List<string> dataKeys = [];
    [Stored("dataValues")] private List<string> dataValues = [];

    /// <summary>Older backups have it here and not among the keys. It is read and never written, which null is not.</summary>
    [Stored("child")] private string olderChild = null!;

    /// <summary>In UTC.</summary>
    public DateTime TimeStamp { get; set; }

    public Dictionary<string, string> Data { get; init; } = [];

    /// <summary>Who played then, by its id, if an older game has written it; else empty.</summary>
    internal string OlderChild { get; private set; } = "";

    void ISerializationCallbacks.BeforeWriting() =>
        (dateTimeSerialized, dataKeys, dataValues) = (TimeStamp.ToString("u", CultureInfo.InvariantCulture), [.. Data.Keys], [.. Data.Values]);

    void ISerializationCallbacks.AfterReading()
    {
        _ = DateTime.TryParse(dateTimeSerialized, CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal, out var time);
        TimeStamp = time;
        (OlderChild, olderChild) = (olderChild ?? "", null!);
        if (dataKeys.Count != dataValues.Count || dataKeys.Distinct().Count() != dataKeys.Count)
            throw new UnreadableDataException($"It holds {dataKeys.Distinct().Count()} different keys and {dataValues.Count} values.");
        foreach (var (key, value) in dataKeys.Zip(dataValues)) Data[key] = value;
    }
}
