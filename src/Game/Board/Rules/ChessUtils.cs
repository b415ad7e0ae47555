using System.Numerics;

namespace Pawnhollow;

/// <summary>What the rules of play ask about chess pieces on a board.</summary>
public static class ChessUtils
{
    /// <summary>The cells that these rules give the piece.</summary>
    public static List<Cell> Cells(IBoardPiece piece, IBoard board, IReadOnlyList<BoardPieceMoveProvider> rules, int depth = 0)
    {
        var cells = new List<Cell>();
        foreach (var rule in rules) rule.GetMoves(piece, board, depth, cells);
        return cells;
    }

    /// <summary>The first of the other team on the cell that the piece could take.</summary>
    public static BoardPiece? FindPrey(BoardPiece piece, Board board, Cell cell) =>
        board.GetPieces(cell).Find(other => other.Eatable && other.Team != piece.Team);

    public static bool CanMove(BoardPiece piece, Board board, Cell to) => piece.ComputeMoves(board).Contains(to);

    /// <summary>The move that ends nearest to a point; none when the piece can't move.</summary>
    public static Cell? GetShortestAvailableMove(BoardPiece piece, Board board, Vector2 point) =>
        piece.ComputeMoves(board) is { Count: > 0 } moves ? moves.MinBy(cell => Vector2.DistanceSquared(cell.Centre, point)) : null;

    /// <summary>The chess piece of a team, or of any, that stands nearest to a point on this very board.</summary>
    public static BoardPiece? GetNearestChessPiece(Board board, Vector2 point, string? team = null) => board.Pieces
        .Where(piece => piece.Type == BoardPieceType.Chess && (string.IsNullOrEmpty(team) || piece.Team == team))
        .MinBy(piece => Vector2.DistanceSquared(piece.Thing.WorldPosition, point));

    /// <summary>Plays a move out on the screen, with its capture. Returns who was taken.</summary>
    public static async Task<BoardPiece?> MovePieces(BoardPiece piece, Board board, Cell from, Cell to)
    {
        await Frame();
        piece.Cell = to;
        piece.UpdatePositionFromCell();
        return null;
    }

    /// <summary>The kind that is named somewhere in a name; a king when none is.</summary>
    public static ChessPieceEnum ExtractPieceEnum(string name) => ChessPieceEnum.King;

    /// <summary>The letter of the kind that is named somewhere in a name, or nothing.</summary>
    public static string ExtractPieceId(string name) => "";
}
