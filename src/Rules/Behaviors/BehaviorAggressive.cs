namespace Pawnhollow.Rules;

/// <summary>Captures the first piece of another team that it can reach.</summary>
public sealed class BehaviorAggressive : BoardPieceBehavior, IThreat
{
    [Self] private readonly BoardPiece attacker = null!;

    public bool Threatens(PieceArrival pieceArrival, Board board) => attacker.CanTake(pieceArrival, board);

    public override bool CanBehave(BoardPiece piece, Board board) => FindPrey(piece, board) is not null;

    public override async Task<BoardMove?> Behave(BoardPiece piece, Board board)
    {
        if (FindPrey(piece, board) is not { } target) return null;
        var (from, to) = (piece.Cell, target.Cell);
        if (piece.Animator is { } animator) await animator.Attack(from.Centre, to.Centre, target);
        piece.Cell = to;
        piece.UpdatePositionFromCell();
        if (board.ContainsPiece(target)) board.RemovePiece(target);
        return new BoardMove(piece, board, from, to);
    }

    private BoardPiece? FindPrey(BoardPiece piece, Board board) => piece.ComputeMoves(board)
        .SelectMany(cell => board.GetPieces(cell, includeSubBoards: true, ChessPieceType))
        .FirstOrDefault(other => other.Eatable && other.Team != piece.Team);
}
