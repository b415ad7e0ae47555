using System.Numerics;

namespace Pawnhollow;

/// <summary>On a board of battle, lets a piece that stands right behind another one lean out to the side, so that the child sees both.</summary>
public sealed class LeanOut : Component
{
    /// <summary>In units and in degrees.</summary>
    private const float Way = 0.15f;
    private const float Turn = 7;

    /// <summary>How many times a second the rest of the way shrinks to a third.</summary>
    private const float Speed = 8;

    [Parent] private readonly Board board = null!;

    protected override void Update()
    {
        var share = Math.Min(1, Speed * Game.Clock.Delta);
        foreach (var piece in board.Pieces)
        {
            if (!piece.GameObject.Active || piece.Animator is not ChessPieceAnimator { GameObject: var body }) continue;
            var wanted = FindSide(piece);
            var now = body.Position.X / Way;
            if (now == wanted) continue;
            now = Math.Abs(wanted - now) < 0.01f ? wanted : now + (wanted - now) * share;
            (body.Position, body.Rotation) = (new Vector2(now * Way, body.Position.Y), -now * Turn);
        }
    }

    /// <summary>1 to the right, -1 to the left, where the next cell is free; 0 for a piece that is seen well.</summary>
    private int FindSide(BoardPiece piece)
    {
        if (!IsTaken(piece.Cell + new Cell(0, -1))) return 0;
        return IsTaken(piece.Cell + new Cell(1, 0)) && !IsTaken(piece.Cell + new Cell(-1, 0)) ? -1 : 1;
    }

    private bool IsTaken(Cell cell)
    {
        foreach (var piece in board.Pieces)
        {
            if (piece.Cell == cell && piece.GameObject.Active && !piece.HasVanished) return true;
        }
        return false;
    }
}
