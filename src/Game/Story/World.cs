using System.Numerics;
using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>A story in several parts. Each is a scene with boards of its own, and leads to the next.</summary>
public sealed record World(string Name, IReadOnlyList<World.Chunk> Chunks)
{
    public override string ToString() => Name;

    /// <summary>One part of the story.</summary>
    public sealed record Chunk(SceneField Scene)
    {
        /// <summary>Where a child starts whose own place was lost, in units of the world.</summary>
        public Vector2 StartPosition { get; init; }

        /// <summary>What a child owns at least when it plays here.</summary>
        public IReadOnlyList<InventoryPieceRequirement> RequiredPieces { get; init; } = [];
    }
}
