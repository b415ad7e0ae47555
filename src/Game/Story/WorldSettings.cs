namespace Pawnhollow;

/// <summary>All story worlds, and where a new game begins.</summary>
/// <param name="Worlds">The worlds, identified by name.</param>
public sealed record WorldSettings(params IReadOnlyList<World> Worlds)
{
    /// <summary>The world in which a new game begins. By default the first one.</summary>
    public World StartWorld { get => field ?? Worlds[0]; init; }

    /// <summary>Index of the part of <see cref="StartWorld"/> in which a new game begins.</summary>
    public int StartWorldChunkIndex { get; init; }

    /// <summary>The scene that a new profile sees first. Null for the part in which the game begins.</summary>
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
