namespace Pawnhollow.Family;

/// <summary>
/// Stores the name and the avatar that a profile had before a visit. During the visit it has others, because a profile of the visitor has the
/// same.
/// </summary>
[Stored("BeforeVisit")]
public sealed record BeforeVisit : IProfileMetadata
{
    [Stored("nickname")] public string Name { get; init; } = "";

    [Stored("face")] public string Face { get; init; } = "";

    /// <summary>The name during the visit. If a parent changes it, the profile keeps that after the visit.</summary>
    [Stored("newNickname")] public string NewName { get; init; } = "";

    [Stored("newFace")] public string NewFace { get; init; } = "";

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as BeforeVisit);
}
