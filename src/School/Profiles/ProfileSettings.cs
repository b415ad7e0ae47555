using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Language and avatar of a pupil, synced to all its devices.</summary>
[Stored("ProfileSettings")]
public sealed record ProfileSettings : IProfileCloudMetadata
{
    /// <summary>Empty if none was selected.</summary>
    [Stored("cultureName")] public string CultureName { get; init; } = "";

    /// <summary>Name of the avatar. Empty or "none" if none was selected.</summary>
    [Stored("avatar")] public string Avatar { get; init; } = "";

    /// <summary>Written by other clients. This game does not use it, but keeps it unchanged.</summary>
    [Stored("version")] public string Version { get; init; } = "";

    public bool Equals(ProfileSettings? other) => other is not null && (CultureName, Avatar) == (other.CultureName, other.Avatar);

    public override int GetHashCode() => HashCode.Combine(CultureName, Avatar);

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as ProfileSettings);
}
