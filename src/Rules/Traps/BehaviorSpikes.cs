namespace Pawnhollow.Rules;

/// <summary>Extends or retracts the spikes each time the behaviour runs.</summary>
public sealed class BehaviorSpikes : BoardPieceBehavior
{
    /// <summary>The spikes to extend and retract. By default those on the same object.</summary>
    [Self] public Spikes Spikes { get; init; } = null!;

    public override Task<BoardMove?> Behave(BoardPiece piece, Board board)
    {
        Spikes.Toggle();
        return Task.FromResult<BoardMove?>(null);
    }
}
