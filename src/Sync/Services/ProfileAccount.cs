namespace Pawnhollow.Sync;

/// <summary>
/// The account on the server to which a profile belongs. Other accounts don't know the profile, so their lists must not remove it.
/// </summary>
[Stored("ProfileAccount")]
public sealed record ProfileAccount : IProfileMetadata
{
    /// <summary>Id of the account; empty for none.</summary>
    [Stored("id")] public string Id { get; init; } = "";

    /// <summary>
    /// Id of the profile in the account; empty until the account has confirmed that it has the profile. At school always empty, because the
    /// ids on the device are those of the school.
    /// </summary>
    [Stored("profileId")] public string ProfileId { get; init; } = "";

    /// <summary>Whether the account is anonymous. Then it is only a backup, and the profile belongs to no parent's account.</summary>
    [Stored("isAnonymous")] public bool IsAnonymous { get; init; }

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as ProfileAccount);
}
