namespace Pawnhollow.Rules;

/// <summary>Stays on its cell and catches a piece that stops within its reach.</summary>
public sealed class BehaviorLookout : BoardPieceBehavior, IThreat
{
    [Self] private readonly BoardPiece attacker = null!;

    public bool Threatens(PieceArrival pieceArrival, Board board) => attacker.CanTake(pieceArrival, board);

    public override bool CanBehave(BoardPiece piece, Board board) => ChessUtils.FindPrey(piece, board) is not null;

    public override Task<BoardMove?> Behave(BoardPiece piece, Board board) =>
        Task.FromResult(ChessUtils.FindPrey(piece, board) is { } prey ? new BoardMove(piece, board, piece.Cell, prey.Cell) : null);
}
