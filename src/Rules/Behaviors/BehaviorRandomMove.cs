namespace Pawnhollow.Rules;

/// <summary>Makes a random move of the piece to a free cell.</summary>
public sealed class BehaviorRandomMove : BoardPieceBehavior
{
    /// <summary>The cells that the piece does not leave; null for any cell.</summary>
    public IReadOnlySet<Cell>? Home { get; init; }

    public override bool CanBehave(BoardPiece piece, Board board) => FindMoves(piece, board).Count > 0;

    public override async Task<BoardMove?> Behave(BoardPiece piece, Board board) =>
        FindMoves(piece, board) is { Count: > 0 } moves ? await Walk(piece, board, Game.Random.Pick(moves)) : null;

    private List<Cell> FindMoves(BoardPiece piece, Board board) => FreeMoves(piece, board).FindAll(cell => Home?.Contains(cell) != false);
}
