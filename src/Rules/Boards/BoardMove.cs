namespace Pawnhollow.Rules;

/// <summary>One move of a piece, with the piece that it captures.</summary>
/// <param name="Board">The board on which the move is played, with its sub-boards.</param>
/// <param name="Prey">The captured piece; null if there is none.</param>
/// <param name="BoardContainer">The board that contained the captured piece, so that an undo can put it back.</param>
public sealed record BoardMove(BoardPiece Piece, Board Board, Cell From, Cell To, BoardPiece? Prey = null, Board? BoardContainer = null)
{
    /// <summary>Creates the move of a piece from its current cell, with the piece that it would capture.</summary>
    public static BoardMove Of(BoardPiece piece, Board board, Cell to)
    {
        var captured = ChessUtils.FindPrey(piece, board, to);
        var container = captured is null ? null : board.GetContainer(captured, includeSubBoards: false);
        return new BoardMove(piece, board, piece.Cell, to, captured, container);
    }
}
