namespace Pawnhollow.Sync;

/// <summary>
/// When the progress of a profile was last reset on this device. A reset that is sent late must not delete what another device has earned
/// meanwhile.
/// </summary>
[Stored("ProgressResetTime")]
public sealed record ProgressResetTime : IProfileMetadata
{
    /// <summary>In UTC ticks.</summary>
    [Stored("at")] public long At { get; init; }

    /// <summary>The number of resets, including this one.</summary>
    [Stored("generation")] public int Generation { get; init; }

    /// <summary>Returns whether the reset is too old to be sent, like a deletion.</summary>
    public bool IsOutdated(TimeProvider calendar) => PendingDeletions.IsOutdated(At, calendar);

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as ProgressResetTime);
}
