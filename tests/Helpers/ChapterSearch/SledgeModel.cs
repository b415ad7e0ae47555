using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>Model of the sledge, which stands at one end of its course and carries a piece that stops on it to the other end.</summary>
public sealed class SledgeModel(BoardPiece piece) : PieceModel(piece)
{
    private readonly Sledge sledge = piece.GameObject.Get<Sledge>();

    public override int CurrentState => sledge.IsAtEnd ? 1 : 0;

    public override Cell? CellIn(int state) => state == 1 ? sledge.Track.End : sledge.Track.Start;

    public override int React(SearchMove searchMove, int state)
    {
        if (searchMove.To != CellIn(state)) return state;
        searchMove.Carry(CellIn(1 - state)!.Value);
        return 1 - state;
    }
}
