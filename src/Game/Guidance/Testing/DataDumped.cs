using System.Globalization;

namespace Pawnhollow;

/// <summary>All that was stored at some moment: keys, and beside each its value as JSON.</summary>
[Stored("DataDumped")]
public sealed class DataDumped : IStoredForm
{
    [Stored("backupName")] public string BackupName { get; set; } = "";

    /// <summary>Who played then, by its id. Empty in older backups.</summary>
    [Stored("child")] public string Child { get; set; } = "";

    [Stored("dateTimeSerialized")] private string dateTimeSerialized = "";
    [Stored("dataKeys")] private List<string> dataKeys = [];
    [Stored("dataValues")] private List<string> dataValues = [];

    /// <summary>In UTC.</summary>
    public DateTime TimeStamp { get; set; }

    public Dictionary<string, string> Data { get; private set; } = [];

    void IStoredForm.BeforeWriting() =>
        (dateTimeSerialized, dataKeys, dataValues) = (TimeStamp.ToString("u", CultureInfo.InvariantCulture), [.. Data.Keys], [.. Data.Values]);

    void IStoredForm.AfterReading()
    {
        _ = DateTime.TryParse(dateTimeSerialized, CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal, out var time);
        TimeStamp = time;
        if (dataKeys.Count != dataValues.Count || dataKeys.Distinct().Count() != dataKeys.Count)
            throw new UnreadableDataException($"It holds {dataKeys.Distinct().Count()} different keys and {dataValues.Count} values.");
        Data = dataKeys.Zip(dataValues).ToDictionary(pair => pair.First, pair => pair.Second);
    }
}
