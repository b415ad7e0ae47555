using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// The name that the school has for a pupil, as far as known here. Empty while it is unknown whether the school has accepted a new name. If
/// the pupil has another name here, that is still to be sent.
/// </summary>
[Stored("SchoolName")]
public sealed record SchoolName : IProfileMetadata
{
    [Stored("nickname")] public string Name { get; init; } = "";

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as SchoolName);
}
