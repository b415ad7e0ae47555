namespace Pawnhollow.Family;

/// <summary>
/// Name and avatar of a profile that has got new ones while a visitor is signed in, because hers has the same. The child gets its own back
/// after the visit.
/// </summary>
[Stored("BeforeVisit")]
public sealed record BeforeVisit : IProfileMetadata
{
    [Stored("name")] public string Name { get; init; } = "";

    [Stored("face")] public string Face { get; init; } = "";

    /// <summary>The new name. If a parent has changed it since, that one stays.</summary>
    [Stored("newName")] public string NewName { get; init; } = "";

    [Stored("newFace")] public string NewFace { get; init; } = "";

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as BeforeVisit);
}
