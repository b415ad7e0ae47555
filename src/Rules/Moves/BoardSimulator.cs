namespace Pawnhollow.Rules;

/// <summary>
/// A copy of a board on which moves are tried out. Create it on the main thread. After that any thread may use it, but only one at a time.
/// </summary>
public sealed class BoardSimulator : IBoard
{
    private readonly IReadOnlySet<Cell> cells;
    private readonly List<BoardPieceSimulator> pieces;
    private readonly HashSet<Cell> traps = [];

    /// <summary>Copies all active pieces on the board and its sub-boards, except for promotion cells.</summary>
    public BoardSimulator(Board board) : this(board.PlayBoard.Navigable ? board.PlayBoard.Cells : new HashSet<Cell>(),
        board.GetPieces(includeSubBoards: true).Where(piece => piece.PieceName != "promotion")
            .Select(piece => new BoardPieceSimulator(piece)))
    {
        foreach (var piece in board.GetPieces(includeSubBoards: true, BoardPieceType.Interactive))
        {
            if (piece.Interactors.Any(one => one.IsTrap)) traps.Add(piece.Cell);
        }
    }

    public BoardSimulator(IReadOnlySet<Cell> cells, IEnumerable<BoardPieceSimulator> pieces)
    {
        this.cells = cells;
        this.pieces = [.. pieces];
    }

    public IReadOnlyList<BoardPieceSimulator> Pieces => pieces;

    public bool CanStandOn(Cell cell) => cells.Contains(cell);

    public bool Contains(IBoardPiece piece) => piece is BoardPieceSimulator copy && pieces.Contains(copy);

    public void AddOccupants(Cell cell, ref CellOccupants occupants)
    {
        foreach (var piece in pieces)
        {
            if (piece.Cell == cell) occupants.Add(piece, false);
        }
    }

    /// <summary>Whether a piece that stops there is sent back to where it came from.</summary>
    public bool IsTrap(Cell cell) => traps.Contains(cell);

    /// <summary>Returns the copy of a piece; null if the piece was inactive or stood elsewhere.</summary>
    public BoardPieceSimulator? Find(BoardPiece piece) => pieces.Find(copy => copy.Source == piece);

    public BoardPieceSimulator? GetKing(string team) =>
        pieces.Find(piece => piece.Team == team && piece.PieceName.Equals("k", StringComparison.OrdinalIgnoreCase));

    /// <summary>Returns the first piece of another team on the cell that can be captured.</summary>
    public BoardPieceSimulator? FindPrey(BoardPieceSimulator piece, Cell cell)
    {
        foreach (var other in pieces)
        {
            if (other.Cell == cell && other.Eatable && other.Team != piece.Team) return other;
        }
        return null;
    }

    /// <summary>Plays a move with its capture until the result is disposed. Then all pieces stand where they stood before.</summary>
    public Trial Try(BoardPieceSimulator piece, Cell to) => new(this, piece, to);

    public readonly struct Trial : IDisposable
    {
        private readonly BoardSimulator board;
        private readonly BoardPieceSimulator piece;
        private readonly Cell from;
        private readonly int preyIndex = -1;

        internal Trial(BoardSimulator board, BoardPieceSimulator piece, Cell to)
        {
            this.board = board;
            this.piece = piece;
            from = piece.Cell;
            Prey = board.FindPrey(piece, to);
            if (Prey is not null)
            {
                preyIndex = board.pieces.IndexOf(Prey);
                board.pieces.RemoveAt(preyIndex);
            }
            piece.Cell = to;
        }

        public BoardPieceSimulator? Prey { get; }

        public void Dispose()
        {
            piece.Cell = from;
            if (Prey is not null) board.pieces.Insert(preyIndex, Prey);
        }
    }
}
