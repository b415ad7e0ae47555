namespace Pawnhollow.Sync;

/// <summary>For how long the account of a child that has left has not named it, though it was asked.</summary>
[Stored("UnnamedSince")]
public sealed record MissingFromAccount : IProfileMetadata
{
    /// <summary>When it was last asked, in days since the year 1.</summary>
    [Stored("day")] public int Day { get; init; }

    /// <summary>How many days have counted by then.</summary>
    [Stored("days")] public int Days { get; init; }

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as MissingFromAccount);
}
