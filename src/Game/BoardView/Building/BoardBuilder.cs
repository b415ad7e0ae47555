namespace Pawnhollow;

/// <summary>Makes boards as the child sees them.</summary>
public sealed class BoardBuilder(Catalogue content) : BoardMaker(content)
{
    private readonly BoardPainter painter = new(content);

    /// <inheritdoc cref="BoardMaker.Make(IEnumerable{BoardPlan})"/>
    public static IReadOnlyList<Thing> Build(Catalogue content, params IEnumerable<BoardPlan> plans) => new BoardBuilder(content).Make(plans);

    protected override void Paint(Thing board, BoardPlan plan, Thing layers)
    {
        var renderer = new BoardRenderer { Edge = plan.Edge, NegativeGround = plan.NegativeGround };
        board.Add(renderer);
        board.Add(new BoardOccluder());
        painter.Paint(renderer, plan, layers);
    }

    /// <summary>A map can put anything further in front of what stands with it, or further behind.</summary>
    protected override void Made(Thing thing, ThingPlan plan)
    {
        if (plan.Settings.Int("order") is not 0 and var order && thing.Find<BoardObjectRenderer>() is { } renderer) renderer.SortOrderOffset = order;
    }

    protected override Thing Layer(Thing board, string name, Thing layers) => BoardPainter.Container(board.Get<BoardRenderer>(), name, layers);
}
