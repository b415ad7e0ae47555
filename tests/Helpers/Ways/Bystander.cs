namespace Pawnhollow.Tests;

/// <summary>
/// An inhabitant whose components say all about it: it can be taken, it tosses back a piece that stops on it, always or by turns, or it
/// catches a piece that it can reach.
/// </summary>
public sealed class Bystander : Inhabitant
{
    private const int Gone = 2;

    private readonly SpringBack? spring;
    private readonly SpikesInteractors? spikes;
    private readonly bool alternates;
    private readonly bool looksOut;

    public Bystander(BoardPiece piece) : base(piece)
    {
        spring = piece.Thing.Find<SpringBack>();
        spikes = piece.Thing.Find<SpikesInteractors>();
        alternates = spring is { Alternates: true } || piece.Behaviors.SubBehaviors.Exists(behavior => behavior is BehaviorSpikes);
        looksOut = piece.Behaviors.SubBehaviors.Exists(behavior => behavior is BehaviorLookout or BehaviorAggressive);
    }

    /// <summary>Whether there is anything to say of it: otherwise it is only in the way, or not even that.</summary>
    public bool Matters => Piece.Eatable || spring is not null || spikes is not null || looksOut;

    /// <summary>Whether it would hold somebody up who stops on it.</summary>
    public override int Now => !Piece.Thing.Active ? Gone : spring is { IsTight: true } || spikes is { Spikes.AreOut: true } ? 1 : 0;

    public override Cell? CellIn(int state) => state == Gone ? null : Piece.Cell;

    public override int Answer(Step step, int state)
    {
        if (state == Gone) return state;
        var next = alternates && Minds(step.From) ? 1 - state : state;
        if (step.To == Piece.Cell && (spring?.Minds?.Invoke(new Visit(step.PieceName, step.From, step.To)) ?? next == 1))
            return step.Refuse(state);
        if (step.To == Piece.Cell && Piece.Eatable) return Gone;
        return looksOut && Minds(step.To) && ChessUtils.Cells(Piece, step.Board, Piece.MoveProviders).Contains(step.To)
            ? step.Refuse(state)
            : next;
    }
}
