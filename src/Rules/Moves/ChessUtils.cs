using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>What the rules of play ask about chess pieces on a board.</summary>
public static class ChessUtils
{
    /// <summary>How far the faces of pieces rise over the cells behind them, in units.</summary>
    private const float Face = 0.3f;

    /// <summary>
    /// The strip of a head that lies over the cell behind, in units. Hats reach further, but the middle of that cell stays free to touch.
    /// </summary>
    private const float HeadHeight = 0.24f;
    private const float HeadWidth = 0.6f;

    /// <summary>The words for the kinds, in the order in which they are looked for in a name, with their letters.</summary>
    private static readonly (ChessPieceEnum Kind, string Letter)[] Kinds =
    [
        (ChessPieceEnum.Bishop, "b"), (ChessPieceEnum.King, "k"), (ChessPieceEnum.Queen, "q"),
        (ChessPieceEnum.Knight, "n"), (ChessPieceEnum.Pawn, "p"), (ChessPieceEnum.Rook, "r"),
    ];

    /// <summary>The cells that these rules give the piece, in their order; one can come up twice.</summary>
    public static List<Cell> Cells(IBoardPiece piece, IBoard board, IReadOnlyList<BoardPieceMoveProvider> rules, int depth = 0)
    {
        var cells = new List<Cell>();
        foreach (var rule in rules) rule.GetMoves(piece, board, depth, cells);
        return cells;
    }

    /// <summary>What a piece is worth, or -1 when it is no chess piece.</summary>
    public static int GetPieceValue(IBoardPiece piece) => piece.PieceName switch
    {
        "p" => 1,
        "n" or "b" => 3,
        "r" => 5,
        "q" => 9,
        "k" => 20,
        _ => -1,
    };

    public static BoardPiece? GetKing(Board board, string team) =>
        board.GetPieces(includeSubBoards: true)
            .Find(piece => piece.Team == team && piece.PieceName.Equals("k", StringComparison.OrdinalIgnoreCase));

    /// <summary>The first of the other team on the cell that the piece could take.</summary>
    public static BoardPiece? FindPrey(BoardPiece piece, Board board, Cell cell) =>
        board.GetPieces(cell).Find(other => other.Eatable && other.Team != piece.Team);

    public static bool CanMove(BoardPiece piece, Board board, Cell to) => piece.ComputeMoves(board).Contains(to);

    /// <summary>
    /// Where a touch leads the piece. A child who touches the face of an enemy that can be taken means that one, though the face lies over the
    /// cell behind.
    /// </summary>
    public static Vector2 Aim(BoardPiece piece, Board board, Vector2 point)
    {
        var behind = Cell.At(point);
        var cell = behind + new Cell(0, -1);
        if (FindPrey(piece, board, cell) is null || !CanMove(piece, board, cell)) return point;
        var isFace = point.Y - cell.Centre.Y - Units.CellDepth / 2 < Face
            || !CanMove(piece, board, behind) && board.GetPiece(behind, includeSubBoards: true, BoardPieceType.Chess) is null;
        return isFace ? cell.Centre : point;
    }

    /// <summary>Whether a touch behind a cell means the head of the piece that stands on it.</summary>
    public static bool IsOnHead(Cell cell, Vector2 point, bool isUpsideDown = false)
    {
        var way = point - cell.Centre;
        var height = (isUpsideDown ? -way.Y : way.Y) - Units.CellDepth / 2;
        return height is >= 0 and < HeadHeight && MathF.Abs(way.X) < HeadWidth / 2;
    }

    /// <summary>The cell whose middle is nearest to a point, the first of equals; none when there are no cells.</summary>
    public static Cell? FindNearest(IEnumerable<Cell> cells, Vector2 point) =>
        cells.Select(cell => (Cell?)cell).MinBy(cell => Vector2.DistanceSquared(cell!.Value.Centre, point));

    /// <summary>The chess piece of a team, or of any, that stands nearest to a point on this very board.</summary>
    public static BoardPiece? GetNearestChessPiece(Board board, Vector2 point, string? team = null) => board.Pieces
        .Where(piece => piece.Type == BoardPieceType.Chess && piece.IsAwake && (string.IsNullOrEmpty(team) || piece.Team == team))
        .MinBy(piece => Vector2.DistanceSquared(piece.GameObject.WorldPosition, point));

    /// <summary>
    /// Plays a move out on the screen: the way there, and the capture of the piece that stands there. Returns that one.
    /// </summary>
    public static async Task<BoardPiece?> MovePieces(BoardPiece piece, Board board, Cell from, Cell to)
    {
        piece.HasMoved = true;
        var prey = FindPrey(piece, board, to);
        if (prey is null)
        {
            if (piece.Animator is { } walker) await walker.Move(from.Centre, to.Centre);
        }
        else
        {
            if (piece.Animator is { } fighter) await fighter.Attack(from.Centre, to.Centre, prey);
            await prey.OnEaten(piece, board);
            if (board.ContainsPiece(prey)) board.RemovePiece(prey);
        }
        piece.Cell = to;
        piece.UpdatePositionFromCell();
        return prey;
    }

    /// <summary>The kind that is named somewhere in a name; a king when none is.</summary>
    public static ChessPieceEnum ExtractPieceEnum(string name) =>
        Kinds.Where(one => Names(name, one.Kind)).Select(one => one.Kind).DefaultIfEmpty(ChessPieceEnum.King).First();

    /// <summary>The letter of the kind that is named somewhere in a name, or nothing.</summary>
    public static string ExtractPieceId(string name) => Kinds.FirstOrDefault(one => Names(name, one.Kind)).Letter ?? "";

    /// <summary>The name of the template that draws a kind of piece.</summary>
    public static string GetRendererTemplateName(ChessPieceEnum kind) => $"PiecesMode/{kind}_Renderer";

    /// <summary>Takes out the cells, from an index on, on which an enemy could take the piece.</summary>
    internal static void RemoveWeakCells(IBoardPiece piece, IBoard board, List<Cell> moves, int first)
    {
        if (moves.Count == first) return;
        var simulator = board switch
        {
            BoardSimulator tried => tried,
            Board real => new BoardSimulator(real),
            // Where a piece is only thought away, the search looks no further ahead.
            _ => null,
        };
        if (simulator is null || (piece as BoardPieceSimulator ?? simulator.Find((BoardPiece)piece)) is not { } copy) return;
        for (var i = moves.Count - 1; i >= first; i--)
        {
            if (PieceAnalysis.PieceWillBeUnderAttack(copy, moves[i], simulator, copy)) moves.RemoveAt(i);
        }
    }

    private static bool Names(string name, ChessPieceEnum kind) => name.Contains(kind.ToString(), StringComparison.OrdinalIgnoreCase);
}
