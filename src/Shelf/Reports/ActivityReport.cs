using System.Globalization;

namespace Pawnhollow.Shelf;

/// <summary>Result of a pupil in one activity. Two reports are equal if all values are, including the order of the lists.</summary>
[Stored("ActivityReport")]
public sealed class ActivityReport : ISerializationCallbacks, IEquatable<ActivityReport>
{
    [Stored("serializableReportedAt")] private string serializableReportedAt = "";
    [Stored("serializableAchievements")] private List<AchievementCompletion> serializableAchievements = [];

    [Stored("profileId")] public string ProfileId { get; set; } = "";

    [Stored("activity")] public string Activity { get; set; } = "";

    [Stored("activityConfigurationName")] public string ActivityConfigurationName { get; set; } = "";

    [Stored("sessionName")] public string SessionName { get; set; } = "";

    [Stored("year")] public int Year { get; set; }

    [Stored("started")] public bool Started { get; set; }

    [Stored("timeSpent")] public int TimeSpent { get; set; }

    [Stored("stars")] public int Stars { get; set; }

    [Stored("version")] public string Version { get; set; } = "";

    /// <summary>Null if errors were not counted.</summary>
    [Stored("errorsPerStep")] public List<int>? ErrorsPerStep { get; set; }

    public DateTime ReportedAt { get; set; }

    /// <summary>For each achievement name, whether the pupil has reached it.</summary>
    public Dictionary<string, bool> Achievements { get; } = [];

    private (string, string, string, string, int, bool, int, int, string, DateTime) Facts =>
        (ProfileId, Activity, ActivityConfigurationName, SessionName, Year, Started, TimeSpent, Stars, Version, ReportedAt);

    public bool Equals(ActivityReport? other) => other is not null && Facts == other.Facts
        && (ErrorsPerStep is { } errors ? other.ErrorsPerStep?.SequenceEqual(errors) == true : other.ErrorsPerStep is null)
        && Achievements.SequenceEqual(other.Achievements);

    public override bool Equals(object? other) => Equals(other as ActivityReport);

    public override int GetHashCode() => Facts.GetHashCode();

    void ISerializationCallbacks.BeforeWriting()
    {
        serializableReportedAt = ReportedAt.ToString("o", CultureInfo.InvariantCulture);
        serializableAchievements = [.. Achievements.Select(one => new AchievementCompletion(one.Key, one.Value))];
    }

    /// <summary>If the time can't be parsed, uses the current time, because the report has just arrived.</summary>
    void ISerializationCallbacks.AfterReading()
    {
        ReportedAt = DateTime.TryParse(serializableReportedAt, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out var time)
            ? time
            : TimeProvider.System.Now;
        foreach (var (name, completed) in serializableAchievements) Achievements[name] = completed;
    }
}
