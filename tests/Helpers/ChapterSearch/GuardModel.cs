/*
 * Predicts a guard's answer to each move, packing its walk along a row into one number: 4 for each
 * step from the start, plus 2 on the way back, plus 1 while blind.
 */
using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>Model of a guard: its position on its beat, whether it is on the way back, and whether its visor is shut.</summary>
public sealed class GuardModel(BoardPiece piece) : PieceModel(piece)
{
    /// <summary>
    /// Must exceed all packed states, so a beat can have at most 9 steps: 4 * 9 + 3 = 39.
    /// </summary>
    private const int Gone = 40;

    private readonly (Cell Start, Cell End) beat = piece.GameObject.Get<Guard>().Patrol;

    private int Length => Math.Abs(beat.End.X - beat.Start.X);

    private int Side => Math.Sign(beat.End.X - beat.Start.X);

    public override int CurrentState => Piece.IsAwake ? 4 * Math.Abs(Piece.Cell.X - beat.Start.X) : Gone;

    public override Cell? CellIn(int state) => state == Gone ? null : beat.Start + new Cell(Side * (state / 4), 0);

    public override int React(SearchMove searchMove, int state)
    {
        if (CellIn(state) is not { } cell || searchMove.To == cell) return Gone;
        if (!Senses(searchMove.To)) return state;
        var (place, isBack, isBlind) = (state / 4, state % 4 / 2 == 1, state % 2 == 1);
        var ahead = isBack ? -1 : 1;
        // The refusal sets the blind bit; the next move the guard senses skips this look and
        // clears the bit.
        if (!isBlind && Sees(searchMove, cell, new Cell(Side * ahead, 0))) return searchMove.Refuse(state + 1);
        var next = place + ahead;
        if (beat.Start + new Cell(Side * next, 0) != searchMove.To) place = next;
        // With Length 3, state 8 steps to place 3, turns and returns 14.
        if (place == (isBack ? 0 : Length)) isBack = !isBack;
        return 4 * place + (isBack ? 2 : 0);
    }

    private static bool Sees(SearchMove searchMove, Cell from, Cell way)
    {
        for (var cell = from + way; searchMove.Board.CanStandOn(cell); cell += way)
        {
            if (cell == searchMove.To) return true;
        }
        return false;
    }
}
