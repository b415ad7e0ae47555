namespace Pawnhollow;

/// <summary>Wanders about.</summary>
public sealed class BehaviorRandomMove : BoardPieceBehavior
{
    public override bool CanBehave(BoardPiece piece, Board board) => FreeMoves(piece, board).Count > 0;

    public override async Task<BoardMove?> Behave(BoardPiece piece, Board board) =>
        FreeMoves(piece, board) is { Count: > 0 } moves ? await Walk(piece, board, Game.Random.Pick(moves)) : null;
}
