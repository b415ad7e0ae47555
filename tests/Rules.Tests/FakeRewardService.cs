namespace Pawnhollow.Tests;

/// <summary>Gives the child all that it is promised.</summary>
internal sealed class FakeRewardService : IRewardService
{
    public bool IsPickingItem { get; set; }

    public bool Give(string item, Thing giver) => true;

    public ICollectible Lay(string item, Board board, Cell cell, Thing giver)
    {
        var (piece, fakeCollectible) = (new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Cell = cell }, new FakeCollectible());
        board.Thing.Add(new Thing(item, piece, fakeCollectible) { Position = cell.Centre });
        board.AddPiece(piece);
        return fakeCollectible;
    }
}
