namespace Pawnhollow.Sync;

/// <summary>For how long the account of an archived profile has not named it in its list.</summary>
[Stored("UnnamedSince")]
public sealed record MissingFromAccount : IProfileMetadata
{
    /// <summary>The day of the last list, in days since the year 1.</summary>
    [Stored("day")] public int Day { get; init; }

    /// <summary>The number of days that counted until then.</summary>
    [Stored("days")] public int Days { get; init; }

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as MissingFromAccount);
}
