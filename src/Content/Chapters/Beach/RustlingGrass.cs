using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>Rustles as soon as somebody comes close.</summary>
public sealed class RustlingGrass : Component
{
    private const float Near = 0.8f;

    [Self] private readonly BoardPiece grass = null!;
    [Child] private readonly Animator animator = null!;

    private bool isTouched;

    protected override void Step()
    {
        var isNear = Thing.FindAbove<Board>()?.Pieces.Any(piece => piece != grass && piece.Type == BoardPieceType.Chess && piece.IsAwake
            && Vector2.DistanceSquared(piece.Thing.WorldPosition, Thing.WorldPosition) < Near * Near) == true;
        if (isNear && !isTouched) _ = animator.Play("rustle");
        isTouched = isNear;
    }
}
