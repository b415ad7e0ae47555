using System.Globalization;

namespace Pawnhollow.Shelf;

/// <summary>How a pupil did in one activity. Two are the same when all in them is, in the same order.</summary>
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

    /// <summary>Null when nobody has counted them.</summary>
    [Stored("errorsPerStep")] public List<int>? ErrorsPerStep { get; set; }

    public DateTime ReportedAt { get; set; }

    /// <summary>By their names, whether the pupil has them.</summary>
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

    /// <summary>A time that can't be read is now: the report has just come.</summary>
    void ISerializationCallbacks.AfterReading()
    {
        ReportedAt = DateTime.TryParse(serializableReportedAt, CultureInfo.InvariantCulture, DateTimeStyles.RoundtripKind, out var time) ? time : TimeProvider.System.Now;
        foreach (var (name, completed) in serializableAchievements) Achievements[name] = completed;
    }
}
