using System.Numerics;
using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>A story world in several parts. Each part is a scene with its own boards and leads to the next one.</summary>
public sealed record World(string Name, IReadOnlyList<World.Chunk> Chunks)
{
    public override string ToString() => Name;

    /// <summary>One part of a world, in a scene of its own.</summary>
    public sealed record Chunk(SceneField Scene)
    {
        /// <summary>Start position in world units if the saved one is missing or invalid.</summary>
        public Vector2 StartPosition { get; init; }

        /// <summary>Pieces that the player needs here. Missing ones are added.</summary>
        public IReadOnlyList<InventoryPieceRequirement> RequiredPieces { get; init; } = [];
    }
}
