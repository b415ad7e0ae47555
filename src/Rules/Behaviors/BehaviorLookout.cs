namespace Pawnhollow.Rules;

/// <summary>Stays on its cell and catches a piece that stops within its reach.</summary>
public sealed class BehaviorLookout : BoardPieceBehavior, IThreat
{
    [Self] private readonly BoardPiece attacker = null!;

    public bool Threatens(PieceArrival pieceArrival, Board board) => attacker.CanTake(pieceArrival, board);

    public override bool CanBehave(BoardPiece piece, Board board) => FindTarget(piece, board) is not null;

    public override Task<BoardMove?> Behave(BoardPiece piece, Board board) =>
        Task.FromResult(FindTarget(piece, board) is { } target ? new BoardMove(piece, board, piece.Cell, target.Cell) : null);

    private static BoardPiece? FindTarget(BoardPiece piece, Board board) =>
        piece.ComputeMoves(board).Select(cell => ChessUtils.FindPrey(piece, board, cell)).FirstOrDefault(target => target is not null);
}
