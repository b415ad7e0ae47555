namespace Pawnhollow;

/// <summary>Lets spikes come out or go in with every turn.</summary>
public sealed class BehaviorSpikes : BoardPieceBehavior
{
    [Self] public Spikes Peaks { get; set; } = null!;

    public override Task<BoardMove?> Behave(BoardPiece piece, Board board)
    {
        Peaks.Toggle();
        return Task.FromResult<BoardMove?>(null);
    }
}
