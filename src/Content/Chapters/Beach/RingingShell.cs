using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>Rings like a bell for a piece that comes by, with sparkling foam. From its cell the player sees the next board.</summary>
public sealed class RingingShell : BoardPieceInteractor
{
    [Inject(Optional = true)] private readonly BoardSequence? sequence = null;
    [Child] private readonly Animator animator = null!;

    public override Task OnEnter(BoardPiece piece, Board board)
    {
        _ = animator.Play("ring");
        GameObject.Scene.Burst(GameObject.WorldPosition + new Vector2(0, 0.5f), new Particles("effects/foam", "effects/spark")
        {
            Layer = "Gameplay",
            Burst = 18,
            Speed = (0.8f, 2.2f),
            Direction = (20, 160),
            Acceleration = new(0, -2.5f),
            Life = (0.5f, 1.1f),
            Size = (0.5f, 1),
        });
        return base.OnEnter(piece, board);
    }

    protected override void OnStarted() => sequence?.AddLookout(Cell.At(GameObject.WorldPosition));
}
