namespace Pawnhollow.Rules;

/// <summary>One move of a piece. Two moves are the same when all of this is the same.</summary>
/// <param name="Board">The board on which it is played, with the boards inside it.</param>
/// <param name="Prey">Who was taken, if anybody.</param>
/// <param name="BoardContainer">The board that held the prey, so that it can be put back.</param>
public sealed record BoardMove(BoardPiece Piece, Board Board, Cell From, Cell To, BoardPiece? Prey = null, Board? BoardContainer = null)
{
    /// <summary>The move that a piece would make from where it stands now, with whom it would take.</summary>
    public static BoardMove Of(BoardPiece piece, Board board, Cell to)
    {
        var prey = ChessUtils.FindPrey(piece, board, to);
        return new BoardMove(piece, board, piece.Cell, to, prey, prey is null ? null : board.GetContainer(prey, includeSubBoards: false));
    }
}
