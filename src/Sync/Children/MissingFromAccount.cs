namespace Pawnhollow.Sync;

/// <summary>How long an archived profile has been missing from the profile list of its account.</summary>
[Stored("UnnamedSince")]
public sealed record MissingFromAccount : IProfileMetadata
{
    /// <summary>Date of the last list that the account has sent, as a number of days since the year 1.</summary>
    [Stored("day")] public int Day { get; init; }

    /// <summary>Days of the grace period that had passed on <see cref="Day"/>.</summary>
    [Stored("days")] public int Days { get; init; }

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as MissingFromAccount);
}
