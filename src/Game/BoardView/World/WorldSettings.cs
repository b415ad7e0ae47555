namespace Pawnhollow;

/// <summary>The worlds that there are, and where a new game begins.</summary>
/// <param name="Worlds">Found by their names; the first one is where everybody begins.</param>
public sealed record WorldSettings(params IReadOnlyList<World> Worlds)
{
    public World StartWorld => Worlds[0];

    public int StartWorldChunkIndex { get; init; }
}
