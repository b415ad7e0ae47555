using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>
/// Model of the knight in the meadow: its position on its path of clovers, or the path's length once it has joined the player.
/// </summary>
public sealed class BreakfastKnightModel(BoardPiece piece) : PieceModel(piece)
{
    private readonly IReadOnlyList<Cell> path = piece.GameObject.Get<BreakfastGuest>().Path;

    public override int CurrentState => Piece.IsAwake ? path.ToList().IndexOf(Piece.Cell) : path.Count;

    public override Cell? CellIn(int state) => state < path.Count ? path[state] : null;

    public override string? JoinedPieceIn(int state) => state < path.Count ? null : "n";

    public override int React(SearchMove searchMove, int state)
    {
        if (state == path.Count || !Senses(searchMove.To)) return state;
        var next = (state + 1) % path.Count;
        return searchMove.To == path[state] || searchMove.To == path[next] ? path.Count : next;
    }
}
