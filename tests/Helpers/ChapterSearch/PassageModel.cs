namespace Pawnhollow.Tests;

/// <summary>Model of a passage: a piece that stops on it comes out at its other end.</summary>
public sealed class PassageModel(BoardPiece piece) : PieceModel(piece)
{
    private readonly Cell end = piece.GameObject.Get<BoardTransitioner>().NewPosition!.Value;

    public override int React(SearchMove searchMove, int state)
    {
        if (searchMove.To == Piece.Cell) searchMove.Carry(end);
        return state;
    }
}
