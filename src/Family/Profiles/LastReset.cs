namespace Pawnhollow.Family;

/// <summary>The last reset of a profile on this device, so that a parent can be told if older progress comes back.</summary>
[Stored("LastReset")]
public sealed record LastReset : IProfileMetadata
{
    /// <summary>Day of the reset, counted from the year 1.</summary>
    [Stored("day")] public int Day { get; init; }

    /// <summary>Number of resets, including this one. If the save has a lower number, older progress has replaced the reset.</summary>
    [Stored("generation")] public int Generation { get; init; }

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as LastReset);
}
