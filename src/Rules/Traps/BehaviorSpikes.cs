namespace Pawnhollow.Rules;

/// <summary>Extends or retracts the spikes each time the behaviour runs.</summary>
public sealed class BehaviorSpikes : BoardPieceBehavior
{
    [Self] public Spikes Spikes { get; set; } = null!;

    public override Task<BoardMove?> Behave(BoardPiece piece, Board board)
    {
        Spikes.Toggle();
        return Task.FromResult<BoardMove?>(null);
    }
}
