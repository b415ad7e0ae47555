namespace Pawnhollow.Sync;

/// <summary>Marks an archived profile that its account no longer names.</summary>
[Stored("MissingFromAccount")]
public sealed record MissingFromAccount : IProfileMetadata
{
    /// <summary>Date on which it was archived, as a number of days since the year 1.</summary>
    [Stored("day")] public int Day { get; init; }

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as MissingFromAccount);
}
