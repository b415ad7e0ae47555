using Pawnhollow.Core;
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

    /// <summary>The same name as stored by version 0.1.0. Today it is stored as "nickname", a key that problem reports leave out.</summary>
    [Stored("name")]
    private string FormerName
    {
        get => null!;
        init => Name = value;
    }

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as SchoolName);
}
