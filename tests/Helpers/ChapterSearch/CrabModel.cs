using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>Model of the crab on the beach: its position on its path, and whether it has just pinched.</summary>
public sealed class CrabModel(BoardPiece piece) : PieceModel(piece)
{
    private readonly IReadOnlyList<Cell> path = piece.GameObject.Get<PinchingCrab>().Path;

    public override int CurrentState => 2 * path.ToList().IndexOf(Piece.Cell) + (Piece.GameObject.Get<KnockbackTrap>().IsArmed ? 0 : 1);

    public override Cell? CellIn(int state) => path[state / 2];

    public override int React(SearchMove searchMove, int state)
    {
        var isFriendly = state % 2 == 1;
        var next = Ahead(1);
        // Crab and piece meet on the crab's cell or on its next one. The crab pinches once, and the next time it hops over the piece.
        var meets = searchMove.To == path[state / 2];
        if (!meets && !Senses(searchMove.To)) return state;
        if (!meets && searchMove.To != path[next]) return 2 * next + state % 2;
        if (!isFriendly) return searchMove.Refuse(state + 1);
        return 2 * (meets ? next : Ahead(2));

        int Ahead(int steps) => (state / 2 + steps) % path.Count;
    }
}
