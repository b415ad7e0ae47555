using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>The crab of the beach: it is somewhere on its way, and pinches or has just done so.</summary>
public sealed class CrabOnItsWay(BoardPiece piece) : Inhabitant(piece)
{
    private readonly IReadOnlyList<Cell> path = piece.Thing.Get<PinchingCrab>().Path;

    public override int Now => 2 * path.ToList().IndexOf(Piece.Cell) + (Piece.Thing.Get<SpringBack>().IsTight ? 0 : 1);

    public override Cell? CellIn(int state) => path[state / 2];

    public override int Answer(Step step, int state)
    {
        var isFriendly = state % 2 == 1;
        var next = Ahead(1);
        // They meet where it is, or where it goes. It pinches once, and then it hops over.
        var meets = step.To == path[state / 2];
        if (!meets && !Minds(step.To)) return state;
        if (!meets && step.To != path[next]) return 2 * next + state % 2;
        if (!isFriendly) return step.Refuse(state + 1);
        return 2 * (meets ? next : Ahead(2));

        int Ahead(int steps) => (state / 2 + steps) % path.Count;
    }
}
