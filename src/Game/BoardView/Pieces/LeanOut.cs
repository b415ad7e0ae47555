using System.Numerics;

namespace Pawnhollow;

/// <summary>Lets a piece directly behind another one lean to the side on a battle board, so that both are visible.</summary>
public sealed class LeanOut : Component
{
    /// <summary>Sideways shift, in units.</summary>
    private const float Shift = 0.15f;

    /// <summary>Tilt, in degrees.</summary>
    private const float Tilt = 7;

    /// <summary>Rate at which a piece approaches its target pose, per second.</summary>
    private const float Speed = 8;

    [Parent] private readonly Board board = null!;

    protected override void Update()
    {
        var share = Math.Min(1, Speed * Game.Clock.Delta);
        foreach (var piece in board.Pieces)
        {
            if (!piece.GameObject.Active || piece.Animator is not ChessPieceAnimator { GameObject: var body }) continue;
            var wanted = FindSide(piece);
            var now = body.Position.X / Shift;
            if (now == wanted) continue;
            now = Math.Abs(wanted - now) < 0.01f ? wanted : now + (wanted - now) * share;
            (body.Position, body.Rotation) = (new Vector2(now * Shift, body.Position.Y), -now * Tilt);
        }
    }

    /// <summary>
    /// Returns the side to which a piece leans: 1 right, -1 left, 0 if nothing hides it. Prefers the right, unless only the left cell is
    /// free.
    /// </summary>
    private int FindSide(BoardPiece piece)
    {
        if (!IsOccupied(piece.Cell + new Cell(0, -1))) return 0;
        return IsOccupied(piece.Cell + new Cell(1, 0)) && !IsOccupied(piece.Cell + new Cell(-1, 0)) ? -1 : 1;
    }

    private bool IsOccupied(Cell cell)
    {
        foreach (var piece in board.Pieces)
        {
            if (piece.Cell == cell && piece.GameObject.Active && !piece.HasVanished) return true;
        }
        return false;
    }
}
