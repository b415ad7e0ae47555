namespace Pawnhollow;

/// <summary>All story worlds, and where a new game begins.</summary>
/// <param name="Worlds">The worlds, identified by name. New games begin in the first one.</param>
public sealed record WorldSettings(params IReadOnlyList<World> Worlds)
{
    public World StartWorld => Worlds[0];

    /// <summary>The scene that a new profile sees first. Null for the first part of the world.</summary>
    public string? Opening { get; init; }

    /// <summary>The world and part of a scene, or null if it belongs to no world.</summary>
    public (World World, int Chunk)? Find(string scene)
    {
        foreach (var world in Worlds)
        {
            for (var chunk = 0; chunk < world.Chunks.Count; chunk++)
            {
                if (world.Chunks[chunk].Scene.ToString() == scene) return (world, chunk);
            }
        }
        return null;
    }
}
