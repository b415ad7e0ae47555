using System.Numerics;

namespace Pawnhollow;

/// <summary>Shows the moves and moods of a piece. Where the piece stands is the business of the rules.</summary>
public class BoardPieceAnimator : Component
{
    public virtual Mood Mood { get; set; }

    /// <summary>Brings the piece from one point of the world to another.</summary>
    public virtual Task Move(Vector2 from, Vector2 to, float speed = 1) => Task.CompletedTask;

    /// <summary>The same, striking whoever stands there.</summary>
    public virtual Task Attack(Vector2 from, Vector2 to, BoardPiece target, float speed = 1) => Task.CompletedTask;
}
