namespace Pawnhollow;

/// <summary>Walks a piece over a board and lets everything on its way react, once each.</summary>
public sealed class BoardPieceInteractorManager(Board board)
{
    /// <summary>Walks the piece there and waits for all reactions. Returns who was taken.</summary>
    public Task<BoardPiece?> UpdateInteractors(BoardPiece piece, Cell from, Cell to) => ChessUtils.MovePieces(piece, board, from, to);
}
