namespace Pawnhollow;

/// <summary>Shrinks whoever stops on spikes that are out. The rules of play bring it back.</summary>
public sealed class SpikesInteractors : BoardPieceInteractor
{
    [Self] public Spikes Peaks { get; set; } = null!;

    public override async Task OnEnter(BoardPiece piece, Board board)
    {
        if (!Peaks.PeakIsOut)
        {
            await Frame();
            return;
        }
        await Seconds(0.025);
        piece.Mood = Mood.Angry;
        await piece.Scale(to: 0, over: 0.35, Ease.QuadIn);
        piece.Mood = Mood.Calm;
    }
}
