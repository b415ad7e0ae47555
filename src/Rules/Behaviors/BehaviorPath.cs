using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>Walks along its waypoints in a loop. If it can't reach the next one, it continues at the nearest one that it can reach.</summary>
public sealed class BehaviorPath : BoardPieceBehavior
{
    private int next;

    public IReadOnlyList<Cell> Path { get; set; } = [];

    public override bool CanBehave(BoardPiece piece, Board board) => FindNext(piece, board) >= 0;

    public override async Task<BoardMove?> Behave(BoardPiece piece, Board board)
    {
        var index = FindNext(piece, board);
        if (index < 0) return null;
        if (await Walk(piece, board, Path[index]) is not { } move) return null;
        next = (index + 1) % Path.Count;
        return move;
    }

    private int FindNext(BoardPiece piece, Board board)
    {
        if (Path.Count == 0) return -1;
        var moves = FreeMoves(piece, board);
        if (moves.Contains(Path[next])) return next;
        return Enumerable.Range(0, Path.Count).Where(index => moves.Contains(Path[index]))
            .OrderBy(index => Distance(Path[index], piece.Cell)).FirstOrDefault(-1);
    }

    private static float Distance(Cell a, Cell b) => new Vector2(a.X - b.X, a.Y - b.Y).Length();
}
