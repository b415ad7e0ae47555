using System.Numerics;

namespace Pawnhollow;

/// <summary>Draws a board layer by layer and sorts everything that stands on it.</summary>
public sealed class BoardRenderer : Component
{
    private const int EdgeOrder = -40;

    private readonly List<BoardObjectRenderer> objects = [];

    [Self] public Board Board { get; private set; } = null!;

    /// <summary>From 0, unseen, to 1.</summary>
    public float Alpha { get; set; } = 1;

    /// <summary>Lets light and dark squares change places.</summary>
    public bool NegativeGround { get; init; }

    public IReadOnlyList<BoardObjectRenderer> ObjectRenderers => objects;

    /// <summary>The shores or cliffs around its land.</summary>
    internal TileMap Edges { get; } = new() { Order = EdgeOrder };

    internal Coast? Coast { get; set; }

    public void AddObjectRenderer(BoardObjectRenderer renderer, BoardLayer layer) => objects.Add(renderer);

    public void RemoveObjectRenderer(BoardObjectRenderer renderer, BoardLayer layer) => objects.Remove(renderer);

    /// <summary>What stands at a point of the world.</summary>
    public BoardObjectRenderer? GetObjectRenderer(Vector2 point, bool includeSubBoards) => null;

    protected override void SwitchedOn() => Coast?.Draw(this);
}
