namespace Pawnhollow.Rules;

/// <summary>A movement rule: rays that continue until something blocks them, and single cells that are reached by a jump.</summary>
public sealed class BoardPieceMoveProvider
{
    public IReadOnlyList<RelativePos> Directions { get; init; } = [];

    public IReadOnlyList<RelativePos> RelativesPositions { get; init; } = [];

    /// <summary>Whether cells are excluded on which the piece could be captured.</summary>
    public bool RemoveWeakCell { get; init; }

    /// <summary>
    /// Pieces of this type count as teammates or enemies, as do all that can be captured. Others are obstacles, unless they are walkable.
    /// </summary>
    public BoardPieceType? ChessPieceType { get; init; } = BoardPieceType.Chess;

    /// <summary>Adds the cells to which the piece may move.</summary>
    /// <param name="depth">
    /// 0 for a call by the rules of play. Higher values ignore <see cref="RemoveWeakCell"/>, so that the look-ahead does not recurse.
    /// </param>
    public void GetMoves(IBoardPiece piece, IBoard board, int depth, List<Cell> moves)
    {
        if (!board.Contains(piece)) return;
        var first = moves.Count;
        foreach (var direction in Directions)
        {
            var step = new Cell(direction.X, direction.Y);
            var isOnSeparateBoard = false;
            for (var length = 1; direction.MaxDirLength <= 0 || length <= direction.MaxDirLength; length++)
            {
                var cell = piece.Cell + step * length;
                // A piece must not pass through a battle and leave it on the other side.
                if (isOnSeparateBoard && !board.IsOnSeparateBoard(cell)) break;
                isOnSeparateBoard = board.IsOnSeparateBoard(cell);
                if (!AddCell(cell, piece, board, direction, moves)) break;
            }
        }
        foreach (var position in RelativesPositions) AddCell(piece.Cell + new Cell(position.X, position.Y), piece, board, position, moves);
        if (RemoveWeakCell && depth <= 0) ChessUtils.RemoveWeakCells(piece, board, moves, first);
    }

    /// <summary>Adds the cell if the piece may go there. Returns whether a ray may continue behind it.</summary>
    private bool AddCell(Cell cell, IBoardPiece piece, IBoard board, RelativePos entry, List<Cell> moves)
    {
        if (entry.FirstMoveOnly && piece.HasMoved || !board.CanStandOn(cell)) return false;
        var occupants = new CellOccupants(piece, ChessPieceType);
        board.AddOccupants(cell, ref occupants);
        if (entry.TreatAsOccupied && !occupants.HasPieceOfOtherBoard)
        {
            if (entry.OnlyIfEnemies || !entry.OnlyOnFreeCell) moves.Add(cell);
            return false;
        }
        var counts = entry.OnlyIfEnemies ? occupants is { HasEnemy: true, HasTeammate: false, HasPieceOfOtherBoard: false }
            : entry.OnlyOnFreeCell || occupants.HasPieceOfOtherBoard ? occupants.IsFree
            : !occupants.HasTeammate && (occupants.HasEnemy || occupants.IsPassable);
        if (counts) moves.Add(cell);
        return occupants.IsFree;
    }
}
