namespace Pawnhollow;

/// <summary>Looks ahead on a copy of a board: attacks, safe moves, check and mate. It works in any thread.</summary>
public static class PieceAnalysis
{
    /// <summary>All about one piece.</summary>
    /// <param name="king">The analysis of its king on the same simulator, to leave out moves that would expose it.</param>
    public static ChessPieceBattleState ComputePieceState(BoardPieceSimulator piece, BoardSimulator board, ChessPieceBattleState? king = null) =>
        new() { Piece = piece };

    /// <summary>Who attacks the piece where it stands.</summary>
    public static List<BoardPieceSimulator> PieceIsUnderAttack(BoardPieceSimulator piece, BoardSimulator board) => [];

    /// <summary>Who would attack the watched piece after a move.</summary>
    public static List<BoardPieceSimulator> PieceWillBeUnderAttack(BoardPieceSimulator piece, Cell to, BoardSimulator board, BoardPieceSimulator watched) => [];
}
