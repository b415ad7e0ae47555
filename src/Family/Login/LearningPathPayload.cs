namespace Pawnhollow.Family;

/// <summary>How a child has played and what it has learned, as the games of the family tell each other.</summary>
[Stored("LearningPathPayload")]
public sealed record LearningPathPayload
{
    [Stored("type")] public string Type { get; init; } = "LEARNING_PATH";

    [Stored("version")] public int? Version { get; init; } = 1;

    [Stored("readingSkill")] public int? ReadingSkill { get; init; }

    [Stored("mathSkill")] public int? MathSkill { get; init; }

    /// <summary>In milliseconds since 1970.</summary>
    [Stored("lastPlayTime")] public long LastPlayTime { get; init; }

    /// <summary>In milliseconds.</summary>
    [Stored("lastPlayDuration")] public int? LastPlayDuration { get; init; }

    [Stored("cumulativePlayDuration")] public int? CumulativePlayDuration { get; init; }
}
