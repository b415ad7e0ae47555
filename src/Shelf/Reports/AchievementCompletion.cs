namespace Pawnhollow.Shelf;

/// <summary>Whether a pupil has reached an achievement, as stored in an <see cref="ActivityReport"/>.</summary>
public sealed record AchievementCompletion([property: Stored("achievementName")] string AchievementName, [property: Stored("completed")] bool Completed);
