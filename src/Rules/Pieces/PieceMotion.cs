using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>Movements of pieces that the rules of play show themselves. A piece that dies meanwhile does not hold up play.</summary>
public static class PieceMotion
{
    /// <summary>Brings the piece to a cell to which the way is free.</summary>
    public static async Task Walk(this BoardPiece piece, Cell to)
    {
        if (piece.Cell != to && piece.Animator is { } animator) await animator.Move(piece.Cell.Centre, to.Centre);
        piece.Cell = to;
        if (piece.IsAlive) piece.UpdatePositionFromCell();
    }

    /// <summary>The piece flies to a cell in a high bow, startled, and lands on its feet.</summary>
    public static Task KnockBack(this BoardPiece piece, Cell to, float height) => piece.Leap(to, height, Mood.Afraid);

    /// <summary>The same in any mood.</summary>
    public static async Task Leap(this BoardPiece piece, Cell to, float height, Mood mood)
    {
        var (start, end) = (piece.GameObject.WorldPosition, to.Centre);
        // The shadow stays on the ground.
        var body = piece.GameObject.Descendant("Body");
        var feet = body?.Position ?? default;
        piece.Mood = mood;
        piece.Cell = to;
        await Tween(0.5, t =>
        {
            piece.GameObject.WorldPosition = Vector2.Lerp(start, end, t);
            if (body is not null) body.Position = feet + new Vector2(0, 4 * height * t * (1 - t));
        });
        await Tween(0.2, t => piece.GameObject.Scale = new Vector2(1 + 0.08f * (1 - t), 1 - 0.12f * (1 - t)));
        piece.Mood = Mood.Calm;
    }

    /// <summary>Goes to another piece as if to take it, which then hides. Nothing is taken.</summary>
    public static async Task Strike(this BoardPiece piece, BoardPiece prey)
    {
        if (piece.Animator is { } animator) await animator.Attack(piece.Cell.Centre, prey.Cell.Centre, prey);
        piece.Cell = prey.Cell;
        if (piece.IsAlive) piece.UpdatePositionFromCell();
        if (prey.IsAlive) prey.GameObject.Active = false;
    }

    /// <summary>Lets the piece do what it does by itself. One that fails or dies in its turn does not hold up play.</summary>
    public static async Task<IReadOnlyList<BoardMove>> TakeTurn(this BoardPiece piece, Board board)
    {
        IReadOnlyList<BoardMove> moves = [];
        try
        {
            await piece.Run(async () => { moves = await piece.Behave(board); }).Completed();
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            board.Game.Log.Error(exception, $"The turn of {piece}");
        }
        return moves;
    }

    /// <summary>Wakes the piece and lets it bounce up from nothing.</summary>
    public static async Task PopUp(this BoardPiece piece, double seconds)
    {
        if (!piece.IsAlive) return;
        piece.GameObject.Active = true;
        await piece.Scale(to: 1, seconds, Ease.BounceOut, from: 0);
    }
}
