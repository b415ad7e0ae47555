namespace Pawnhollow.Rules;

/// <summary>Stays where it is and catches a piece that stops where it can look.</summary>
public sealed class BehaviorLookout : BoardPieceBehavior, IThreat
{
    [Self] private readonly BoardPiece hunter = null!;

    public bool Threatens(PieceArrival pieceArrival, Board board) => hunter.CanTake(pieceArrival.To, board);

    public override bool CanBehave(BoardPiece piece, Board board) => FindSeen(piece, board) is not null;

    public override Task<BoardMove?> Behave(BoardPiece piece, Board board) =>
        Task.FromResult(FindSeen(piece, board) is { } seen ? new BoardMove(piece, board, piece.Cell, seen.Cell) : null);

    private static BoardPiece? FindSeen(BoardPiece piece, Board board) =>
        piece.ComputeMoves(board).Select(cell => ChessUtils.FindPrey(piece, board, cell)).FirstOrDefault(prey => prey is not null);
}
