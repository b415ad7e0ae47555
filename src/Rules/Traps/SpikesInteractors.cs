namespace Pawnhollow.Rules;

/// <summary>Shrinks a piece that stops on extended spikes. The rules of play bring it back.</summary>
public sealed class SpikesInteractors : BoardPieceInteractor, IThreat
{
    [Self] private readonly Spikes spikes = null!;

    /// <summary>
    /// Whether the spikes will be extended when the piece arrives. Those that alternate change when the piece starts to move.
    /// </summary>
    public bool Threatens(PieceArrival pieceArrival, Board board) => BoardPiece is { } piece && pieceArrival.To == piece.Cell
        && spikes.AreOut != piece.Behaviors.SubBehaviors.Exists(behavior => behavior is BehaviorSpikes);

    public override bool IsTrap => spikes.AreOut;

    public override async Task OnEnter(BoardPiece piece, Board board)
    {
        if (!spikes.AreOut || piece.Cell != BoardPiece?.Cell)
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
}
