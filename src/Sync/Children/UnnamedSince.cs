namespace Pawnhollow.Sync;

/// <summary>When the account of a child that has left was first asked for its children and did not name it.</summary>
[Stored("UnnamedSince")]
public sealed record UnnamedSince : IProfileMetadata
{
    /// <summary>In days since the year 1.</summary>
    [Stored("day")] public int Day { get; set; }

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as UnnamedSince);
}
