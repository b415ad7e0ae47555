namespace Pawnhollow.Tests;

/// <summary>Whoever stops on it comes out at its other end.</summary>
public sealed class Passage(BoardPiece piece) : Inhabitant(piece)
{
    private readonly Cell end = piece.Thing.Get<BoardTransitioner>().NewPosition!.Value;

    public override int Answer(Step step, int state)
    {
        if (step.To == Piece.Cell) step.Carry(end);
        return state;
    }
}
