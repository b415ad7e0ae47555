using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>Queries and moves of chess pieces on a board.</summary>
public static class ChessUtils
{
    /// <summary>Height by which the face of an enemy overlaps the cell behind it, in units.</summary>
    private const float FaceHeight = 0.3f;

    /// <summary>
    /// Height by which a head overlaps the cell behind, in units. Hats reach further, but the centre of that cell must stay touchable.
    /// </summary>
    private const float HeadHeight = 0.24f;

    /// <summary>Width of the part of a head that overlaps the cell behind, in units.</summary>
    private const float HeadWidth = 0.6f;

    /// <summary>
    /// The letters of the pieces, in the order in which <see cref="ExtractPieceId"/> looks for them. If a name contains two pieces, the one
    /// that comes first here counts.
    /// </summary>
    private static readonly string[] SearchOrder = ["b", "k", "q", "n", "p", "r"];

    /// <summary>Returns the cells that these rules allow, in their order. A cell may occur twice.</summary>
    public static List<Cell> Cells(IBoardPiece piece, IBoard board, IReadOnlyList<BoardPieceMoveProvider> rules, int depth = 0)
    {
        var cells = new List<Cell>();
        foreach (var rule in rules) rule.GetMoves(piece, board, depth, cells);
        return cells;
    }

    /// <summary>Returns the value of a chess piece; -1 for any other piece.</summary>
    public static int GetPieceValue(IBoardPiece piece) => piece.PieceName switch
    {
        "p" => 1,
        "n" or "b" => 3,
        "r" => 5,
        "q" => 9,
        "k" => 20,
        _ => -1,
    };

    /// <summary>Returns the first piece of another team on the cell that can be captured.</summary>
    public static BoardPiece? FindPrey(BoardPiece piece, Board board, Cell cell) =>
        board.GetPieces(cell).Find(other => other.Eatable && other.Team != piece.Team);

    /// <summary>Returns the first piece that this one can capture with its next move.</summary>
    public static BoardPiece? FindPrey(BoardPiece piece, Board board) =>
        piece.ComputeMoves(board).Select(cell => FindPrey(piece, board, cell)).FirstOrDefault(prey => prey is not null);

    public static bool CanMove(BoardPiece piece, Board board, Cell to) => piece.ComputeMoves(board).Contains(to);

    /// <summary>
    /// Corrects a touch on a head, which overlaps the cell behind the piece. If the piece belongs to the player's team, or the selected
    /// one can capture it, the player means that piece: returns the centre of its cell. Returns any other point unchanged.
    /// </summary>
    public static Vector2 Aim(Board board, Vector2 point, string team, BoardPiece? selected)
    {
        var behind = Cell.At(point);
        var cell = behind + new Cell(0, -1);
        if (IsOnHead(cell, point) && board.GetPieces(cell).Exists(piece => piece.Team == team)) return cell.Centre;
        // Behind the farthest row there is no cell that the player could mean instead, so the hat counts, too.
        var isFace = point.Y - behind.Corner.Y < FaceHeight || !board.ContainsCell(behind, includeSubBoards: true);
        return isFace && selected is not null && FindPrey(selected, board, cell) is not null && CanMove(selected, board, cell)
            ? cell.Centre
            : point;
    }

    /// <summary>Whether a touch behind the cell hits the head of the piece that stands on it.</summary>
    public static bool IsOnHead(Cell cell, Vector2 point, bool isUpsideDown = false)
    {
        var offset = point - cell.Centre;
        var height = (isUpsideDown ? -offset.Y : offset.Y) - Units.CellDepth / 2;
        return height is >= 0 and < HeadHeight && MathF.Abs(offset.X) < HeadWidth / 2;
    }

    /// <summary>
    /// Returns the cell whose centre is nearest to the point, the first one if several are equally near; null if there are no cells.
    /// </summary>
    public static Cell? FindNearest(IEnumerable<Cell> cells, Vector2 point) =>
        cells.Select(cell => (Cell?)cell).MinBy(cell => Vector2.DistanceSquared(cell!.Value.Centre, point));

    /// <summary>
    /// Returns the active piece directly on this board that is nearest to the point, of one team or of any. By default a chess piece.
    /// </summary>
    public static BoardPiece? GetNearestChessPiece(Board board, Vector2 point, string? team = null, BoardPieceType? type = null) => board.Pieces
        .Where(piece => piece.Type == (type ?? BoardPieceType.Chess) && piece.IsAwake && (string.IsNullOrEmpty(team) || piece.Team == team))
        .MinBy(piece => Vector2.DistanceSquared(piece.GameObject.WorldPosition, point));

    /// <summary>
    /// Animates a move and updates the board, with the capture of a piece on the target cell. Returns the captured piece.
    /// </summary>
    public static async Task<BoardPiece?> MovePieces(BoardPiece piece, Board board, Cell from, Cell to)
    {
        piece.HasMoved = true;
        var captured = FindPrey(piece, board, to);
        if (captured is null)
        {
            if (piece.Animator is { } animator) await animator.Move(from.Centre, to.Centre);
        }
        else
        {
            if (piece.Animator is { } animator) await animator.Attack(from.Centre, to.Centre, captured);
            await captured.OnEaten(piece, board);
            if (board.ContainsPiece(captured)) board.RemovePiece(captured);
        }
        piece.Cell = to;
        piece.UpdatePositionFromCell();
        return captured;
    }

    /// <summary>Returns the letter of the kind whose name occurs in the text; empty if there is none.</summary>
    public static string ExtractPieceId(string name) =>
        SearchOrder.FirstOrDefault(letter => name.Contains(ChessPieces.Kinds[letter], StringComparison.OrdinalIgnoreCase)) ?? "";

    /// <summary>
    /// Removes the cells on which an enemy could capture the piece. Checks the list from index <paramref name="first"/> on.
    /// </summary>
    internal static void RemoveWeakCells(IBoardPiece piece, IBoard board, List<Cell> moves, int first)
    {
        if (moves.Count == first) return;
        var simulator = board switch
        {
            BoardSimulator existing => existing,
            Board real => new BoardSimulator(real),
            // A BoardWithoutPiece is a look-ahead itself. Keep all cells instead of looking further ahead.
            _ => null,
        };
        if (simulator is null || (piece as BoardPieceSimulator ?? simulator.Find((BoardPiece)piece)) is not { } copy) return;
        for (var i = moves.Count - 1; i >= first; i--)
        {
            if (PieceAnalysis.PieceWillBeUnderAttack(copy, moves[i], simulator, copy)) moves.RemoveAt(i);
        }
    }
}
