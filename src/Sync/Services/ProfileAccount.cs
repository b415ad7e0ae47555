namespace Pawnhollow.Sync;

/// <summary>
/// The account on the server that owns a profile. Other accounts don't know the profile, so their lists must not remove it.
/// </summary>
[Stored("ProfileAccount")]
public sealed record ProfileAccount : IProfileMetadata
{
    [Stored("id")] public string Id { get; set; } = "";

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as ProfileAccount);
}
