namespace Pawnhollow.Rules;

/// <summary>Extends or retracts the spikes each time the behaviour runs.</summary>
public sealed class BehaviorSpikes : BoardPieceBehavior
{
    [Self] private readonly Spikes spikes = null!;

    public override Task<BoardMove?> Behave(BoardPiece piece, Board board)
    {
        spikes.Toggle();
        return Task.FromResult<BoardMove?>(null);
    }
}
