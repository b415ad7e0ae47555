using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>Movements that the rules animate themselves. If a piece is destroyed meanwhile, play continues.</summary>
public static class PieceMotion
{
    /// <summary>Moves the piece to a cell. The path must be free.</summary>
    public static async Task Walk(this BoardPiece piece, Cell to)
    {
        if (piece.Cell != to && piece.Animator is { } animator) await animator.Move(piece.Cell.Centre, to.Centre);
        piece.Cell = to;
        if (piece.IsAlive) piece.UpdatePositionFromCell();
    }

    /// <summary>Throws the frightened piece to a cell in a high arc.</summary>
    public static Task KnockBack(this BoardPiece piece, Cell to, float height) => piece.Leap(to, height, Mood.Afraid);

    /// <summary>Makes the piece jump to a cell in a high arc, with the given mood.</summary>
    public static async Task Leap(this BoardPiece piece, Cell to, float height, Mood mood)
    {
        var (start, end) = (piece.GameObject.WorldPosition, to.Centre);
        // Raise only the body, so that the shadow stays on the ground.
        var body = piece.GameObject.Descendant("Body");
        var bodyStart = body?.Position ?? default;
        piece.Mood = mood;
        piece.Cell = to;
        await Tween(0.5, t =>
        {
            piece.GameObject.WorldPosition = Vector2.Lerp(start, end, t);
            if (body is not null) body.Position = bodyStart + new Vector2(0, 4 * height * t * (1 - t));
        });
        await Tween(0.2, t => piece.GameObject.Scale = new Vector2(1 + 0.08f * (1 - t), 1 - 0.12f * (1 - t)));
        piece.Mood = Mood.Calm;
    }

    /// <summary>Plays the capture of another piece and hides it, but leaves it on the board.</summary>
    public static async Task Strike(this BoardPiece piece, BoardPiece target)
    {
        if (piece.Animator is { } animator) await animator.Attack(piece.Cell.Centre, target.Cell.Centre, target);
        piece.Cell = target.Cell;
        if (piece.IsAlive) piece.UpdatePositionFromCell();
        if (target.IsAlive) target.GameObject.Active = false;
    }

    /// <summary>Lets the piece take its own turn. If that fails or the piece is destroyed, play continues.</summary>
    public static async Task<IReadOnlyList<BoardMove>> TakeTurn(this BoardPiece piece, Board board)
    {
        IReadOnlyList<BoardMove> moves = [];
        try
        {
            await piece.Run(async () => { moves = await piece.Behave(board); }).Completed();
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            board.Game.Log.Error(exception, $"The turn of {piece} failed, play continues");
        }
        return moves;
    }

    /// <summary>Activates the piece and scales it up from zero.</summary>
    public static async Task PopUp(this BoardPiece piece, double seconds)
    {
        if (!piece.IsAlive) return;
        piece.GameObject.Active = true;
        await piece.Scale(to: 1, seconds, Ease.BounceOut, from: 0);
    }
}
