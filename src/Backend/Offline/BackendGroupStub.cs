namespace Pawnhollow.Backend;

/// <summary>A class of the school in memory, with the ids of those who belong to it.</summary>
public sealed class BackendGroupStub
{
    public string Id { get; init; } = "";

    public string Name { get; init; } = "";

    public string Code { get; init; } = "";

    public List<string> Teachers { get; init; } = [];

    public List<string> Students { get; init; } = [];
}
