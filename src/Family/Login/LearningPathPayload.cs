namespace Pawnhollow.Family;

/// <summary>How long a child has played and what it has learned. The games of the family exchange this record.</summary>
[Stored("LearningPathPayload")]
public sealed record LearningPathPayload
{
    [Stored("type")] public string Type { get; init; } = "LEARNING_PATH";

    [Stored("version")] public int? Version { get; init; } = 1;

    [Stored("readingSkill")] public int? ReadingSkill { get; init; }

    [Stored("mathSkill")] public int? MathSkill { get; init; }

    /// <summary>Unix time in milliseconds.</summary>
    [Stored("lastPlayTime")] public long LastPlayTime { get; init; }

    /// <summary>In milliseconds.</summary>
    [Stored("lastPlayDuration")] public int? LastPlayDuration { get; init; }

    [Stored("cumulativePlayDuration")] public int? CumulativePlayDuration { get; init; }
}
