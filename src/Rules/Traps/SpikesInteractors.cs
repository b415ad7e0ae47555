namespace Pawnhollow.Rules;

/// <summary>Shrinks a piece that stops on extended spikes. The rules of play bring it back.</summary>
public sealed class SpikesInteractors : BoardPieceInteractor, IThreat
{
    /// <summary>The spikes that decide whether a piece shrinks. By default those on the same object.</summary>
    [Self] public Spikes Spikes { get; init; } = null!;

    /// <summary>
    /// Whether the spikes will be extended when the piece arrives. Those that alternate change when the piece starts to move.
    /// </summary>
    public bool Threatens(PieceArrival pieceArrival, Board board) =>
        pieceArrival.To == BoardPiece?.Cell && Spikes.AreOut != WillToggle(board);

    public override bool IsTrap => Spikes.AreOut;

    public override async Task OnEnter(BoardPiece piece, Board board)
    {
        if (!Spikes.AreOut || piece.Cell != BoardPiece?.Cell)
        {
            await Frame();
            return;
        }
        piece.IsTrapped = true;
        await Seconds(0.025);
        piece.Mood = Mood.Angry;
        await piece.Scale(to: 0, over: 0.35, Ease.QuadIn);
        piece.Mood = Mood.Calm;
    }

    /// <summary>Whether a piece toggles the spikes when the player's piece starts to move. It may stand on another cell.</summary>
    private bool WillToggle(Board board) => board.Root.GetPieces(includeSubBoards: true).Exists(piece =>
        piece.Behaviors.SubBehaviors.Exists(behavior => behavior is BehaviorSpikes toggling && toggling.Spikes == Spikes));
}
