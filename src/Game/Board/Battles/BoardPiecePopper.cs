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
        if (button is not null) await button.Scale(to: 0.5f, over: 0.2, Ease.QuadOut);
        piece.Thing.Active = true;
        piece.Mood = Mood.Happy;
        if (AudioPop is not null) audio?.PlayAtCamera(AudioPop);
        _ = piece.Run(() => piece.Scale(to: 1, over: 0.4, Ease.QuadOut, from: 0));
        if (button is null) return;
        _ = Run(() => button.Scale(to: 1, over: 0.45, Ease.BounceOut));
        var place = piece.Thing.WorldPosition;
        _ = piece.Run(() => piece.MoveInWorld(place, over: 0.4, Ease.QuadOut, from: button.WorldPosition));
    }
}
