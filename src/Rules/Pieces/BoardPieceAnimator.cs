using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>Shows the moves and moods of a piece. Where the piece stands is the business of the rules.</summary>
public class BoardPieceAnimator : Component
{
    public virtual Mood Mood { get; set; }

    /// <summary>Brings the piece from one point of the world to another.</summary>
    public virtual Task Move(Vector2 from, Vector2 to, float speed = 1) => Task.CompletedTask;

    /// <summary>The same, striking the piece that stands there.</summary>
    public virtual Task Attack(Vector2 from, Vector2 to, BoardPiece target, float speed = 1) => Task.CompletedTask;

    /// <summary>Folds flat, as a page does, when another piece lands on it. How it comes back is the business of the rules.</summary>
    public virtual async Task GiveWay(BoardPiece piece) =>
        await Tween(0.075, Ease.QuadIn, t => piece.GameObject.Scale = new Vector2(1, 1 - t));

    /// <summary>Turns to another piece without moving.</summary>
    public virtual void LookAt(Vector2 place)
    {
    }
}
