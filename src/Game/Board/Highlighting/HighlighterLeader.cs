namespace Pawnhollow;

/// <summary>
/// Marks the moves of the child's own piece. The spots keep a little off the middle of the cells, so that neither the piece
/// nor somebody who can be taken hides them. Pawns and knights have ways of their own.
/// </summary>
public sealed class HighlighterLeader : BoardHighlighter
{
    public PawnMovesHighlight PawnMoves { get; init; } = new();

    public KnightMovesHighlight KnightMoves { get; init; } = new();

    public override IReadOnlyList<BoardHighlightInfo> ComputeCells(BoardPiece piece, Board board, bool hideFreeCells = false)
    {
        if (piece.PieceName == "p") return PawnMoves.ComputeCells(piece, board);
        if (piece.PieceName == "n") return KnightMoves.ComputeCells(piece, board);
        var markers = new List<BoardHighlightInfo>();
        foreach (var cell in Reach(piece, board, AttackPattern))
        {
            AddNewBoard(markers, cell);
            var spot = cell.IsDiagonal ? cell.Before(cell.IsEatable ? 0.5f : 0.1f)
                : !cell.IsOrthogonal || cell.IsNextAbove && cell.Prey is null ? cell.Place
                : cell.Before(cell.Prey is null ? 0.1f : 0.4f);
            if (!hideFreeCells)
            {
                if (!cell.IsOutside) AddSpot(markers, FreeCell, spot, SpotColor, cell.Angle);
                AddLink(markers, Link, cell.IsDiagonal ? spot : cell.Place, cell.StepLength, LinkColor, cell.Angle);
            }
            AddPrey(markers, cell);
            if (!hideFreeCells && cell.IsOverSomething) AddSpot(markers, FreeCellOver, spot, SpotColor, cell.Angle);
        }
        return markers;
    }
}
