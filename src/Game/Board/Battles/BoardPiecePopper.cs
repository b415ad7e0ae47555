using System.Numerics;

namespace Pawnhollow;

/// <summary>Lets the child's pieces fly from their buttons to their places, one after the other.</summary>
public sealed class BoardPiecePopper : Component
{
    [Inject(Optional = true)] private AudioSystem? audio = null;
    [Inject(Optional = true)] private ChessPieceMenuView? menu = null;

    public AudioEvent? AudioPop { get; init; }

    public async Task PopPieces(IReadOnlyList<BoardPiece> pieces)
    {
        foreach (var piece in pieces) await PopPiece(piece);
        await Seconds(1);
        foreach (var piece in pieces) piece.Mood = Mood.Calm;
    }

    /// <summary>Ends as soon as the piece has set off. One without a button is simply there.</summary>
    private async Task PopPiece(BoardPiece piece)
    {
        var button = menu?.GetChessPieceView(piece.PieceName)?.Thing;
        if (button is not null) await Tween(0.2, Ease.QuadOut, t => button.Scale = new Vector2(1 - 0.5f * t));
        piece.Thing.Active = true;
        piece.Mood = Mood.Happy;
        if (AudioPop is not null) audio?.PlayAtCamera(AudioPop);
        _ = piece.Run(() => piece.Scale(0, 1, 0.4, Ease.QuadOut));
        if (button is null) return;
        _ = Run(async () => await Tween(0.45, Ease.BounceOut, t => button.Scale = new Vector2(0.5f + 0.5f * t)));
        _ = piece.Run(() => Fly(piece.Thing, button.WorldPosition));
    }

    private static async Task Fly(Thing piece, Vector2 from)
    {
        var to = piece.WorldPosition;
        await Tween(0.4, Ease.QuadOut, t => piece.WorldPosition = Vector2.Lerp(from, to, t));
    }
}
