using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// What the school calls a pupil, as far as this device knows; empty while it has not answered whether it has taken a new name. One who is called
/// otherwise here has a name that is still to be sent.
/// </summary>
[Stored("SchoolName")]
public sealed record SchoolName : IProfileMetadata
{
    [Stored("name")] public string Name { get; init; } = "";

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as SchoolName);
}
