namespace Pawnhollow.Backend;

/// <summary>A class of the in-memory school, with the ids of its teachers and pupils.</summary>
public sealed class BackendGroupStub
{
    public string Id { get; init; } = "";

    public string Name { get; init; } = "";

    public string Code { get; init; } = "";

    public List<string> Teachers { get; init; } = [];

    public List<string> Students { get; init; } = [];
}
