using System.Numerics;
using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>A story world in several parts. Each part is a scene with its own boards and leads to the next one.</summary>
/// <param name="Name">Saves refer to the world by this name.</param>
/// <param name="Chunks">The parts. Saves refer to each by its index, so new ones belong at the end.</param>
public sealed record World(string Name, IReadOnlyList<World.Chunk> Chunks)
{
    /// <summary>Indices of the parts in the order in which the player reaches them. By default that of the list.</summary>
    public IReadOnlyList<int> Order { get => field ?? [.. Enumerable.Range(0, Chunks.Count)]; init; }

    /// <summary>Returns the index of the part that follows in the story, or null at its end.</summary>
    public int? FindNext(int chunk) => Order.SkipWhile(part => part != chunk).Skip(1).Select(part => (int?)part).FirstOrDefault();

    public override string ToString() => Name;

    /// <summary>One part of a world, in a scene of its own.</summary>
    public sealed record Chunk(SceneField Scene)
    {
        /// <summary>Start position in the world if the saved one is missing or invalid. By default that of the player's piece on the map.</summary>
        public Vector2? StartPosition { get; init; }

        /// <summary>Pieces that the player needs here. Missing ones are added.</summary>
        public IReadOnlyList<InventoryPieceRequirement> RequiredPieces { get; init; } = [];
    }
}
