using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>The language and the face of a pupil, which go along to all its devices.</summary>
[Stored("ProfileSettings")]
public sealed record ProfileSettings : IProfileCloudMetadata
{
    /// <summary>Empty when none has been chosen.</summary>
    [Stored("cultureName")] public string CultureName { get; init; } = "";

    /// <summary>The name of the face; empty, or "none", when none has been chosen.</summary>
    [Stored("avatar")] public string Avatar { get; init; } = "";

    /// <summary>Comes from elsewhere, and stays as it is.</summary>
    [Stored("version")] public string Version { get; init; } = "";

    public bool Equals(ProfileSettings? other) => other is not null && (CultureName, Avatar) == (other.CultureName, other.Avatar);

    public override int GetHashCode() => HashCode.Combine(CultureName, Avatar);

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as ProfileSettings);
}
