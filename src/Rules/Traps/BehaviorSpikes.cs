namespace Pawnhollow.Rules;

/// <summary>Lets spikes come out or go in with every turn.</summary>
public sealed class BehaviorSpikes : BoardPieceBehavior
{
    [Self] public Spikes Spikes { get; set; } = null!;

    public override Task<BoardMove?> Behave(BoardPiece piece, Board board)
    {
        Spikes.Toggle();
        return Task.FromResult<BoardMove?>(null);
    }
}
