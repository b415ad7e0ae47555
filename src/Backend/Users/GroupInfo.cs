using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>A school class with its pupils. Two are equal if all values are, including the order of the pupils.</summary>
[Stored("GroupInfo")]
public sealed record GroupInfo : IHasId
{
    [Stored("id")] public string Id { get; init; } = "";

    [Stored("name")] public string Name { get; init; } = "";

    /// <summary>The code that pupils type to join the class.</summary>
    [Stored("code")] public string Code { get; init; } = "";

    [Stored("profiles")] public ReceivedList<UserStudentInfo> Profiles { get; init; } = [];

    public bool Equals(GroupInfo? other) =>
        other is not null && (Id, Name, Code) == (other.Id, other.Name, other.Code) && Profiles.SequenceEqual(other.Profiles);

    public override int GetHashCode() => HashCode.Combine(Id, Name, Code);
}
