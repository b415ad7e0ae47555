/*
 * Holds the state of a piece that the movement rules read, so that moves can be tried without
 * touching the live piece. Only the cell can change later: a trial moves the copy and puts it back
 * when disposed.
 */
namespace Pawnhollow.Rules;

/// <summary>The copy of a piece on a <see cref="BoardSimulator"/>.</summary>
public sealed class BoardPieceSimulator : IBoardPiece
{
    public BoardPieceSimulator()
    {
    }

    public BoardPieceSimulator(BoardPiece source)
    {
        Source = source;
        Type = source.Type;
        PieceName = source.PieceName;
        Team = source.Team;
        Cell = source.Cell;
        Walkable = source.Walkable;
        Eatable = source.Eatable;
        HasMoved = source.HasMoved;
        // Copies the list, while the rules in it stay shared with the source.
        MoveProviders = [.. source.MoveProviders];
    }

    /// <summary>The original piece. Only the main thread may use it.</summary>
    public BoardPiece? Source { get; }

    public BoardPieceType? Type { get; init; } = BoardPieceType.Chess;

    public string PieceName { get; init; } = "";

    public string Team { get; init; } = "";

    public Cell Cell { get; set; }

    public bool Walkable { get; init; }

    public bool Eatable { get; init; } = true;

    public bool HasMoved { get; init; }

    public IReadOnlyList<BoardPieceMoveProvider> MoveProviders { get; init; } = [];

    /// <summary>
    /// Yields no cells unless the board contains this copy. A depth above 0 keeps cells on which it
    /// could be captured.
    /// </summary>
    public List<Cell> ComputeMoves(IBoard board, int depth = 0) => ChessUtils.Cells(this, board, MoveProviders, depth);
}
