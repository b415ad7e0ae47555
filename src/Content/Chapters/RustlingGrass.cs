/*
 * Measures the distance to the chess pieces of the board on each update and plays the animation
 * only when nearness begins.
 */
using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>Makes the grass rustle when a piece comes close.</summary>
public sealed class RustlingGrass : Component
{
    private const float Near = 0.8f;

    [Parent] private readonly Board board = null!;
    [Child] private readonly Animator animator = null!;

    private bool isTouched;

    protected override void Update()
    {
        var isNear = false;
        var pieces = board.Pieces;
        for (var i = 0; i < pieces.Count; i++) isNear |= pieces[i].Type == BoardPieceType.Chess && IsNear(pieces[i]);
        // A second piece that arrives while another is still near starts nothing; all must leave
        // first.
        if (isNear && !isTouched) _ = animator.Play("rustle");
        isTouched = isNear;
    }

    /// <summary>
    /// Compares squares, which saves a root: 0.7 away gives 0.49, below 0.64.
    /// </summary>
    private bool IsNear(BoardPiece piece) =>
        piece.IsAwake && Vector2.DistanceSquared(piece.GameObject.WorldPosition, GameObject.WorldPosition) < Near * Near;
}
