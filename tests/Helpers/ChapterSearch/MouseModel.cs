/*
 * Tracks the mouse as an index into its circular path, which advances one cell per sensed move
 * until the piece catches it.
 */
using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>Model of the mouse: its position on its path, or <see cref="Caught"/>.</summary>
public sealed class MouseModel(BoardPiece piece) : PieceModel(piece)
{
    /// <summary>
    /// Must not be a valid index, so the path can hold at most 20 cells.
    /// </summary>
    public const int Caught = 20;

    private readonly IReadOnlyList<Cell> path = piece.GameObject.Get<Mouse>().Path;

    public override int CurrentState => Piece.IsAwake ? path.ToList().IndexOf(Piece.Cell) : Caught;

    public override Cell? CellIn(int state) => state == Caught ? null : path[state];

    public override int React(SearchMove searchMove, int state)
    {
        if (CellIn(state) is not { } cell || searchMove.To == cell) return Caught;
        if (!Senses(searchMove.To)) return state;
        var next = (state + 1) % path.Count;
        // Stepping onto the cell the mouse is about to enter also catches it.
        return searchMove.To == path[next] ? Caught : next;
    }
}
