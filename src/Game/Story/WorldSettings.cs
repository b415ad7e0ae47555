namespace Pawnhollow;

/// <summary>The worlds that there are, and where a new game begins.</summary>
/// <param name="Worlds">Found by their names; the first one is where everybody begins.</param>
public sealed record WorldSettings(params IReadOnlyList<World> Worlds)
{
    public World StartWorld => Worlds[0];

    public int StartWorldChunkIndex { get; init; }

    /// <summary>Which part of which world a scene is, if it is one.</summary>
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
