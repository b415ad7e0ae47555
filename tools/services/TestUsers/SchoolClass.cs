namespace Pawnhollow.LocalServices;

/// <summary>A class at school, or the one that a parent has made for the children at home.</summary>
public sealed class SchoolClass
{
    public required string Id { get; init; }

    public required string Name { get; init; }

    /// <summary>With it a pupil joins.</summary>
    public required string Code { get; init; }

    /// <summary>The ids of those who teach it.</summary>
    public List<string> Teachers { get; init; } = [];

    /// <summary>The ids of its pupils.</summary>
    public List<string> Pupils { get; init; } = [];
}
