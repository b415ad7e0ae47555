namespace Pawnhollow;

/// <summary>A movement rule: rays that run until something stops them, and single cells that are jumped to.</summary>
public sealed class BoardPieceMoveProvider
{
    public IReadOnlyList<RelativePos> Directions { get; init; } = [];

    public IReadOnlyList<RelativePos> RelativesPositions { get; init; } = [];

    /// <summary>Leaves out cells on which the piece would be taken.</summary>
    public bool RemoveWeakCell { get; init; }

    /// <summary>The kind of piece that blocks and is taken like a chess piece.</summary>
    public BoardPieceType? ChessPieceType { get; init; } = BoardPieceType.Chess;

    /// <summary>Adds the cells to which the piece may move.</summary>
    /// <param name="depth">0 for a question asked by the rules of play; deeper ones don't look ahead any further.</param>
    public void GetMoves(IBoardPiece piece, IBoard board, int depth, List<Cell> moves)
    {
    }
}
