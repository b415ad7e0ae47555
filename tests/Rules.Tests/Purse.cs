/*
 * Accepts every item without keeping a record; Lay builds a walkable piece, puts it on the board,
 * registers it there and hands back its Find.
 */
namespace Pawnhollow.Tests;

/// <summary>Gives the child all that it is promised.</summary>
internal sealed class Purse : ITreasurer
{
    public bool IsPickingItem { get; set; }

    public bool Give(string item, Thing giver) => true;

    public IFind Lay(string item, Board board, Cell cell, Thing giver)
    {
        var (piece, find) = (new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Cell = cell }, new Find());
        board.Thing.Add(new Thing(item, piece, find) { Position = cell.Centre });
        board.AddPiece(piece);
        return find;
    }
}
