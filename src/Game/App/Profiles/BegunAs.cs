namespace Pawnhollow;

/// <summary>
/// Stores the name under which a child has begun to play here, if another device has named the profile since. That name may be for a sibling.
/// </summary>
[Stored("BegunAs")]
public sealed record BegunAs : IProfileMetadata
{
    /// <summary>The <see cref="PlayerCode"/> of the earlier name.</summary>
    [Stored("player")] public int Player { get; init; }

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as BegunAs);
}
