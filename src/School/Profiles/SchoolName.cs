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
    [Stored("nickname")] public string Name { get; init; } = "";

    /// <summary>The same name where game 0.1.0 has stored it. Today it lies under "nickname", which reports leave out.</summary>
    [Stored("name")]
    private string FormerName
    {
        get => null!;
        init => Name = value;
    }

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as SchoolName);
}
