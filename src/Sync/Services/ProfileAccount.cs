namespace Pawnhollow.Sync;

/// <summary>
/// The account on the server that owns a profile. Other accounts don't know the profile, so their lists must not remove it.
/// </summary>
[Stored("ProfileAccount")]
public sealed record ProfileAccount : IProfileMetadata
{
    /// <summary>Id of the account; empty for a local profile, also if its account no longer exists.</summary>
    [Stored("id")] public string Id { get; set; } = "";

    /// <summary>
    /// Id of the profile in the account; empty if it is the same as on this device. It outlives the account, which may be merged into another
    /// one.
    /// </summary>
    [Stored("profileId")] public string ProfileId { get; set; } = "";

    /// <summary>Whether the account does not have the profile yet. It is added there when the account signs in again.</summary>
    [Stored("isLocal")] public bool IsLocal { get; set; }

    /// <summary>
    /// Whether the profile came from a merged account, and this one has not listed it yet. The server may have reported the merge without doing it.
    /// </summary>
    [Stored("isMoved")] public bool IsMoved { get; set; }

    /// <summary>
    /// Id of the account that does not get this profile, although it is signed in here: its parent only visits. Empty if there is none.
    /// </summary>
    [Stored("excludedFrom")] public string ExcludedFrom { get; set; } = "";

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as ProfileAccount);
}
