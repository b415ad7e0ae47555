namespace Pawnhollow.Tests;

/// <summary>Grants every reward.</summary>
internal sealed class FakeRewardService : IRewardService
{
    public bool IsPickingItem { get; set; }

    public bool Give(string item, GameObject giver) => true;

    public ICollectible Lay(string item, Board board, Cell cell, GameObject giver)
    {
        var (piece, fakeCollectible) = (new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Cell = cell }, new FakeCollectible());
        board.GameObject.Add(new GameObject(item, piece, fakeCollectible) { Position = cell.Centre });
        board.AddPiece(piece);
        return fakeCollectible;
    }
}
