using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>Plays the moves and moods of a piece. Only the rules decide where the piece stands.</summary>
public class BoardPieceAnimator : Component
{
    public virtual Mood Mood { get; set; }

    /// <summary>Animates the piece from one world position to another.</summary>
    public virtual Task Move(Vector2 from, Vector2 to, float speed = 1) => Task.CompletedTask;

    /// <summary>Like <see cref="Move"/>, but strikes the target at the end.</summary>
    public virtual Task Attack(Vector2 from, Vector2 to, BoardPiece target, float speed = 1) => Task.CompletedTask;

    /// <summary>
    /// Plays when another piece lands on this one: flattens it like a page. The rules restore its shape when it comes back.
    /// </summary>
    public virtual async Task Flatten(BoardPiece piece) =>
        await Tween(0.075, Ease.QuadIn, t => piece.GameObject.Scale = new Vector2(1, 1 - t));

    /// <summary>Turns towards a world position without moving.</summary>
    public virtual void LookAt(Vector2 place)
    {
    }
}
