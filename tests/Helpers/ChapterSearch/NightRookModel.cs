/*
 * Predicts whether a stationary night rook is captured, sends the piece back or ignores the move;
 * its state changes only on capture.
 */
using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>Model of a night rook in the meadow, which does not see a pawn in tall grass.</summary>
public sealed class NightRookModel(BoardPiece piece) : PieceModel(piece)
{
    private const int Taken = 1;

    private readonly HashSet<Cell> grass = [.. piece.GameObject.Scene.All<HidingGrass>().Select(one => one.BoardPiece!.Cell)];

    public override int CurrentState => Piece.IsAwake ? 0 : Taken;

    public override Cell? CellIn(int state) => state == Taken ? null : Piece.Cell;

    public override int React(SearchMove searchMove, int state)
    {
        // Capture comes first, so it needs neither grass nor a sensor.
        if (state == Taken || searchMove.To == Piece.Cell) return Taken;
        var isHidden = HidingGrass.Hides(searchMove.PieceName) && grass.Contains(searchMove.To);
        // Reach is computed on the board after the move, so the piece's new position counts; a
        // refusal keeps the state at 0.
        return !isHidden && Senses(searchMove.To) && ChessUtils.Cells(Piece, searchMove.Board, Piece.MoveProviders).Contains(searchMove.To)
            ? searchMove.Refuse(state)
            : state;
    }
}
