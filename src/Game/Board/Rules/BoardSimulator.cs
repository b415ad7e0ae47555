namespace Pawnhollow;

/// <summary>
/// A copy of a board on which moves are tried out. It is made in the main thread and can then be used in a worker, by one
/// at a time.
/// </summary>
public sealed class BoardSimulator : IBoard
{
    private readonly IReadOnlySet<Cell> cells;
    private readonly List<BoardPieceSimulator> pieces;

    public BoardSimulator(Board board) : this(board.Self.Cells, board.GetPieces(true)
        .Where(piece => piece.PieceName != "promotion").Select(piece => new BoardPieceSimulator(piece)))
    {
    }

    public BoardSimulator(IReadOnlySet<Cell> cells, IEnumerable<BoardPieceSimulator> pieces)
    {
        this.cells = cells;
        this.pieces = [.. pieces];
    }

    public IReadOnlyList<BoardPieceSimulator> Pieces => pieces;

    public bool CanStandOn(Cell cell) => cells.Contains(cell);

    public bool Holds(IBoardPiece piece) => pieces.Contains(piece);

    public bool IsForeign(IBoardPiece piece) => false;

    public void AddOccupants(Cell cell, List<IBoardPiece> occupants)
    {
        foreach (var piece in pieces)
        {
            if (piece.Cell == cell) occupants.Add(piece);
        }
    }
}
