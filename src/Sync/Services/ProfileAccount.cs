namespace Pawnhollow.Sync;

/// <summary>
/// The account on the server that owns a profile. Other accounts don't know the profile, so their lists must not remove it.
/// </summary>
[Stored("ProfileAccount")]
public sealed record ProfileAccount : IProfileMetadata
{
    [Stored("id")] public string Id { get; set; } = "";

    /// <summary>Whether the account does not have the profile yet. It moves there when the account signs in again.</summary>
    [Stored("isLocal")] public bool IsLocal { get; set; }

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as ProfileAccount);
}
