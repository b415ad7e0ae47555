namespace Pawnhollow.Rules;

/// <summary>A movement rule: rays that run until something stops them, and single cells that are jumped to.</summary>
public sealed class BoardPieceMoveProvider
{
    public IReadOnlyList<RelativePos> Directions { get; init; } = [];

    public IReadOnlyList<RelativePos> RelativesPositions { get; init; } = [];

    /// <summary>Leaves out cells on which the piece would be taken.</summary>
    public bool RemoveWeakCell { get; init; }

    /// <summary>The kind of piece that blocks and is taken like a chess piece.</summary>
    public BoardPieceType? ChessPieceType { get; init; } = BoardPieceType.Chess;

    /// <summary>Adds the cells to which the piece may go.</summary>
    /// <param name="depth">0 for a question asked by the rules of play; deeper ones don't look ahead any further.</param>
    public void GetMoves(IBoardPiece piece, IBoard board, int depth, List<Cell> moves)
    {
        if (!board.Contains(piece)) return;
        var first = moves.Count;
        foreach (var direction in Directions)
        {
            var step = new Cell(direction.X, direction.Y);
            var isApart = false;
            for (var length = 1; direction.MaxDirLength <= 0 || length <= direction.MaxDirLength; length++)
            {
                var cell = piece.Cell + step * length;
                // No piece dashes past a battle.
                if (isApart && !board.IsOnSeparateBoard(cell)) break;
                isApart = board.IsOnSeparateBoard(cell);
                if (!GoesOn(cell, piece, board, direction, moves)) break;
            }
        }
        foreach (var position in RelativesPositions) GoesOn(piece.Cell + new Cell(position.X, position.Y), piece, board, position, moves);
        if (RemoveWeakCell && depth <= 0) ChessUtils.RemoveWeakCells(piece, board, moves, first);
    }

    /// <summary>Adds the cell if it counts, and tells whether a ray may go on behind it.</summary>
    private bool GoesOn(Cell cell, IBoardPiece piece, IBoard board, RelativePos entry, List<Cell> moves)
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
