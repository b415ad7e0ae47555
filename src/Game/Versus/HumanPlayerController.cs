using System.Numerics;
using Pawnhollow.ChessEngine;

namespace Pawnhollow;

/// <summary>
/// A human player: selects a piece, sees its moves and taps a target. Two humans share one board, which listens to the one whose turn it
/// is.
/// </summary>
public sealed class HumanPlayerController : PlayerController
{
    /// <summary>Offset for markers on cells whose lower part is hidden by the piece in front.</summary>
    private const float MarkerLift = 0.2f;

    /// <summary>Search depth of a hint, in plies. It finds captures, but takes less than a frame.</summary>
    private const int HintDepth = 2;

    private readonly MoveGenerator rules = new();

    [Inject] private readonly MultiplayerBoard view = null!;
    [Inject] private readonly PromotionController promotion = null!;
    [Inject] private readonly MatchMarkers tiles = null!;
    [Inject(Optional = true)] private readonly AudioSystem? audio = null;

    private readonly BoardCellHighlighter markers = new();

    /// <summary>The square of the selected piece, or null.</summary>
    private int? selected;

    /// <summary>
    /// Returns the position to touch for a good answer to a check: the piece or, once it is selected, its target. Null without a check.
    /// </summary>
    public Vector2? FindAnswerToCheck(ChessEngine.Board board)
    {
        if (!board.IsInCheck()) return null;
        var move = new Searcher(board, new SearchSettings { FixedSearchDepth = HintDepth }).SearchInLine();
        return view.CellOf(move.StartSquare == selected ? move.TargetSquare : move.StartSquare).Centre;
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
                if (await Choose(board, ResolveTouch(board, touch)) is { } move) return move;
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
        audio?.PlayAtCamera("effects/move");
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
        audio?.PlayAtCamera("effects/choose");
        if (!Mark(board, square)) Refuse(board, piece);
    }

    /// <summary>Marks the moves of a piece. Returns false if it has none.</summary>
    private bool Mark(ChessEngine.Board board, int square)
    {
        var (from, up) = (view.CellOf(square), view.IsUpsideDown ? -1 : 1);
        markers.HighlightCell(from, tiles.Selected);
        var moves = rules.GenerateMoves(board).Where(move => move.StartSquare == square).ToArray();
        foreach (var target in moves.Select(move => move.TargetSquare).Distinct())
        {
            var cell = view.CellOf(target);
            var distance = (cell - from).Steps;
            var isHidden = view.PieceAt(cell - new Cell(0, up)) is not null;
            if (view.PieceOn(target) is not null) markers.HighlightCell(cell, tiles.Take, distance);
            else markers.HighlightCell(cell, isHidden ? tiles.GoOver : tiles.Go, distance, isHidden ? MarkerLift * up : 0);
        }
        return moves.Length > 0;
    }

    /// <summary>Shows that the piece has no legal move. If the king is in check, that is the reason, so it is highlighted.</summary>
    private void Refuse(ChessEngine.Board board, MultiplayerChessPiece piece)
    {
        piece.Refuse();
        audio?.PlayAtCamera("effects/refusal");
        if (!board.IsInCheck()) return;
        var king = view.Pieces.First(one => one.PieceType == (Piece.King | Colour));
        if (king != piece) king.Emphasize();
    }
}
