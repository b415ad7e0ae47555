using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>A night rook of the meadow, who does not see a pawn in tall grass.</summary>
public sealed class RookOnWatch(BoardPiece piece) : Inhabitant(piece)
{
    private const int Taken = 1;

    private readonly HashSet<Cell> grass = [.. piece.Thing.Scene.All<HidingGrass>().Select(one => one.BoardPiece!.Cell)];

    public override int Now => Piece.IsAwake ? 0 : Taken;

    public override Cell? CellIn(int state) => state == Taken ? null : Piece.Cell;

    public override int Answer(Step step, int state)
    {
        if (state == Taken || step.To == Piece.Cell) return Taken;
        var isHidden = HidingGrass.Hides(step.PieceName) && grass.Contains(step.To);
        return !isHidden && Minds(step.To) && ChessUtils.Cells(Piece, step.Board, Piece.MoveProviders).Contains(step.To)
            ? step.Refuse(state)
            : state;
    }
}
