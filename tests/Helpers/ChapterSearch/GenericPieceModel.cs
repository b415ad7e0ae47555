namespace Pawnhollow.Tests;

/// <summary>
/// Model of a piece whose components describe it completely: it can be captured, it sends back a piece that stops on it (always or
/// every other turn), or it captures a piece in its reach.
/// </summary>
public sealed class GenericPieceModel : PieceModel
{
    private const int Gone = 2;

    private readonly KnockbackTrap? trap;
    private readonly SpikesInteractors? spikes;
    private readonly bool alternates;
    private readonly bool looksOut;

    public GenericPieceModel(BoardPiece piece) : base(piece)
    {
        trap = piece.GameObject.Find<KnockbackTrap>();
        spikes = piece.GameObject.Find<SpikesInteractors>();
        alternates = trap is { Alternates: true } || piece.Behaviors.SubBehaviors.Exists(behavior => behavior is BehaviorSpikes);
        looksOut = piece.Behaviors.SubBehaviors.Exists(behavior => behavior is BehaviorLookout or BehaviorAggressive);
    }

    /// <summary>Whether the piece can affect a move other than as an obstacle.</summary>
    public bool AffectsMoves => Piece.Eatable || trap is not null || spikes is not null || looksOut;

    /// <summary>1 if the piece sends back a piece that stops on it, 0 if not, or <see cref="Gone"/>.</summary>
    public override int CurrentState => !Piece.GameObject.Active ? Gone : trap is { IsArmed: true } || spikes is { IsTrap: true } ? 1 : 0;

    public override Cell? CellIn(int state) => state == Gone ? null : Piece.Cell;

    public override int React(SearchMove searchMove, int state)
    {
        if (state == Gone) return state;
        var next = alternates && Senses(searchMove.From) ? 1 - state : state;
        if (searchMove.To == Piece.Cell && (trap?.Condition?.Invoke(new PieceArrival(searchMove.PieceName, searchMove.From, searchMove.To)) ?? next == 1))
            return searchMove.Refuse(state);
        if (searchMove.To == Piece.Cell && Piece.Eatable) return Gone;
        return looksOut && Senses(searchMove.To) && ChessUtils.Cells(Piece, searchMove.Board, Piece.MoveProviders).Contains(searchMove.To)
            ? searchMove.Refuse(state)
            : next;
    }
}
