namespace Pawnhollow.LocalServices;

/// <summary>A school class, or a class that a parent has created for the children at home.</summary>
public sealed class SchoolClass
{
    public required string Id { get; init; }

    public required string Name { get; init; }

    /// <summary>The code with which pupils join.</summary>
    public required string Code { get; init; }

    /// <summary>IDs of the teachers.</summary>
    public List<string> Teachers { get; init; } = [];

    /// <summary>IDs of the pupils.</summary>
    public List<string> Pupils { get; init; } = [];
}
