using System.Numerics;
using Pawnhollow.ChessEngine;

namespace Pawnhollow;

/// <summary>
/// A human player: selects a piece, sees its moves and taps a target. Two humans share one board, which listens to the one whose turn it
/// is.
/// </summary>
public sealed class HumanPlayerController : PlayerController
{
    /// <summary>Offset for markers and hints on cells whose lower part is hidden by the piece in front.</summary>
    private const float MarkerLift = 0.2f;

    /// <summary>Search depth of a hint, in plies. This takes only a few milliseconds.</summary>
    private const int HintDepth = 2;

    private readonly MoveGenerator rules = new();

    [Inject] private readonly MultiplayerController match = null!;
    [Inject] private readonly MultiplayerBoard view = null!;
    [Inject] private readonly PromotionController promotion = null!;
    [Inject] private readonly MatchMarkers tiles = null!;
    [Inject] private readonly AudioSystem audio = null!;

    private readonly BoardCellHighlighter markers = new();

    /// <summary>The square of the selected piece, or null.</summary>
    private int? selected;

    /// <summary>
    /// Returns the position to touch for a good move: the piece or, once it is selected, its target. Only for the first move and in a check,
    /// where children get stuck; otherwise null.
    /// </summary>
    public Vector2? FindHint(ChessEngine.Board board)
    {
        if (board.AllGameMoves.Count > 1 && !board.IsInCheck()) return null;
        // A touch on the board would cancel the promotion.
        if (promotion.IsActive) return null;
        var move = new Searcher(board, new SearchSettings { FixedSearchDepth = HintDepth }).SearchInLine();
        var cell = view.CellOf(move.StartSquare == selected ? move.TargetSquare : move.StartSquare);
        return cell.Centre + new Vector2(0, FindLift(cell));
    }

    protected override void OnCreated() => GameObject.Add(new GameObject("Markers", markers));

    public override async Task<Move> Move(ChessEngine.Board board)
    {
        view.Rotated += RefreshMarkers;
        try
        {
            while (true)
            {
                var touch = await view.NextTouch();
                if (!match.IsPaused && await Choose(board, ResolveTouch(board, touch)) is { } move) return move;
            }
        }
        finally
        {
            view.Rotated -= RefreshMarkers;
            Reset();
        }

        void RefreshMarkers()
        {
            markers.Clear();
            if (selected is { } square) Mark(board, square);
        }
    }

    public override void Reset()
    {
        if (selected is { } square && view.PieceOn(square) is { IsAlive: true } piece) piece.IsChosen = false;
        selected = null;
        if (markers.IsAlive) markers.Clear();
    }

    /// <summary>
    /// Returns the square that a touch means. A touch on the head of a piece means that piece if it is an own one or can be captured, not
    /// the square behind it. So a double tap on a piece never moves it.
    /// </summary>
    private int ResolveTouch(ChessEngine.Board board, SquareTouch touch) =>
        touch.HeadOf is { } head && (Piece.IsColour(board.Square[head], Colour) || MovesTo(board, head).Length > 0) ? head : touch.Square;

    /// <summary>The moves of the selected piece to a square. There are four if a pawn is promoted there.</summary>
    private Move[] MovesTo(ChessEngine.Board board, int square) =>
        [.. rules.GenerateMoves(board).Where(move => move.StartSquare == selected && move.TargetSquare == square)];

    /// <summary>
    /// Handles a tap on a square. Returns the move if the square is a target, otherwise changes the selection and returns null.
    /// </summary>
    private async Task<Move?> Choose(ChessEngine.Board board, int square)
    {
        var moves = MovesTo(board, square);
        if (moves.Length == 0)
        {
            Select(board, square);
            return null;
        }
        audio.PlayAtCamera("effects/move");
        if (!moves[0].IsPromotion) return moves[0];
        var kind = await promotion.Promote(view, moves[0]);
        if (kind is null) Reset();
        return kind is null ? null : moves.First(move => move.PromotionPieceType == kind);
    }

    private void Select(ChessEngine.Board board, int square)
    {
        if (square == selected) return;
        Reset();
        if (!Piece.IsColour(board.Square[square], Colour)) return;
        selected = square;
        var piece = view.PieceOn(square)!;
        piece.IsChosen = true;
        audio.PlayAtCamera("effects/choose");
        if (!Mark(board, square)) Refuse(board, piece);
    }

    /// <summary>Marks the moves of a piece. Returns false if it has none.</summary>
    private bool Mark(ChessEngine.Board board, int square)
    {
        var from = view.CellOf(square);
        markers.HighlightCell(from, tiles.Selected);
        var moves = rules.GenerateMoves(board).Where(move => move.StartSquare == square).ToArray();
        foreach (var target in moves.Select(move => move.TargetSquare).Distinct())
        {
            var cell = view.CellOf(target);
            var distance = (cell - from).Steps;
            var lift = FindLift(cell);
            if (view.PieceOn(target) is not null) markers.HighlightCell(cell, tiles.Take, distance);
            else markers.HighlightCell(cell, lift == 0 ? tiles.Go : tiles.GoOver, distance, lift);
        }
        return moves.Length > 0;
    }

    /// <summary>Returns the offset of what is shown on a cell. It is 0 if no piece stands in front.</summary>
    private float FindLift(Cell cell)
    {
        var up = view.IsUpsideDown ? -1 : 1;
        return view.PieceAt(cell - new Cell(0, up)) is null ? 0 : MarkerLift * up;
    }

    /// <summary>Shows that the piece has no legal move. If the king is in check, that is the reason, so it is highlighted.</summary>
    private void Refuse(ChessEngine.Board board, MultiplayerChessPiece piece)
    {
        piece.Refuse();
        audio.PlayAtCamera("effects/refusal");
        if (!board.IsInCheck()) return;
        var king = view.Pieces.First(one => one.PieceType == (Piece.King | Colour));
        if (king != piece) king.Emphasize();
    }
}
