namespace Pawnhollow.Sync;

/// <summary>
/// Marks a local profile that its account has stopped listing, although it has progress here that the account never received. It is added to
/// the account again, but not on the same day: the server may have lost it for a moment only.
/// </summary>
[Stored("DeletedElsewhere")]
public sealed record DeletedElsewhere : IProfileMetadata
{
    /// <summary>Date of the first list without the profile, as a number of days since the year 1.</summary>
    [Stored("day")] public int Day { get; init; }

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as DeletedElsewhere);
}
