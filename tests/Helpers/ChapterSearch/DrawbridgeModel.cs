using System.Numerics;
using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>Model of a part of the drawbridge. The state has one bit for each bell that has rung.</summary>
public sealed class DrawbridgeModel(BoardPiece piece) : PieceModel(piece)
{
    private readonly Bell[] bells = [.. piece.GameObject.FindAbove<Board>()!.GameObject.AllBelow<Bell>()];

    public override int CurrentState => bells.Select((bell, number) => bell.HasRung ? 1 << number : 0).Sum();

    public override Cell? CellIn(int state) =>
        BitOperations.PopCount((uint)state) >= Piece.GameObject.Get<Drawbridge>().Bells ? null : Piece.Cell;

    public override int React(SearchMove searchMove, int state)
    {
        var way = BoardPieceInteractorManager.CellsBetween(searchMove.From, searchMove.To);
        return bells.Select((bell, number) => way.Contains(bell.BoardPiece!.Cell) ? 1 << number : 0).Aggregate(state, (rung, one) => rung | one);
    }
}
