using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// Moves a piece with the animations of its puppet. When the piece is captured, it leaps off the board to its <see cref="Bystander"/>.
/// </summary>
public sealed class StepAsideAnimator : BoardPieceAnimator
{
    [Child] private readonly ChessPieceAnimator legs = null!;

    public Bystander? Place { get; set; }

    public override Mood Mood { get => legs.Mood; set => legs.Mood = value; }

    public override Task Move(Vector2 from, Vector2 to, float speed = 1) => legs.Move(from, to, speed);

    public override void LookAt(Vector2 place) => legs.LookAt(place);

    public override Task Flatten(BoardPiece piece)
    {
        if (Place.IfAlive() is not { } place) return legs.Flatten(piece);
        var from = piece.GameObject.WorldPosition;
        piece.GameObject.Scale = new Vector2(1, 0);
        _ = place.Run(() => place.LeapIn(from));
        return Task.CompletedTask;
    }
}
