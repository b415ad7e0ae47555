using Pawnhollow.ChessEngine;

namespace Pawnhollow;

/// <summary>
/// A child at the screen: touches one of its pieces, sees where that can go, and touches a square there. Two children share one board,
/// which listens to the one who is to move.
/// </summary>
public sealed class HumanPlayerController : PlayerController
{
    /// <summary>A piece that stands before a square hides its lower part, so the flower opens so much higher.</summary>
    private const float LiftAbove = 0.2f;

    private readonly MoveGenerator rules = new();

    [Inject] private readonly MultiplayerBoard view = null!;
    [Inject] private readonly PromotionController promotion = null!;
    [Inject] private readonly MatchMarkers tiles = null!;
    [Inject(Optional = true)] private readonly AudioSystem? audio = null;

    private readonly BoardCellHighlighter markers = new();

    /// <summary>The square of the piece that was touched; null while there is none.</summary>
    private int? selected;

    protected override void OnCreated() => GameObject.Add(new GameObject("Markers", markers));

    public override async Task<Move> Move(ChessEngine.Board board)
    {
        view.Turned += MarkAnew;
        try
        {
            while (true)
            {
                var touch = await view.NextTouch();
                if (await Choose(board, Meant(board, touch)) is { } move) return move;
            }
        }
        finally
        {
            view.Turned -= MarkAnew;
            Reset();
        }

        void MarkAnew()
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
    /// A child who touches a head means that piece, unless the square behind it makes sense by itself. That of the chosen piece is only a head,
    /// too: nobody makes a move by touching it twice.
    /// </summary>
    private int Meant(ChessEngine.Board board, SquareTouch touch)
    {
        if (touch.HeadOf is not { } head || Piece.IsColour(board.Square[touch.Square], Colour)) return touch.Square;
        return head == selected || WaysTo(board, touch.Square).Length == 0 ? head : touch.Square;
    }

    /// <summary>The moves of the chosen piece to a square: four where a pawn becomes another piece there.</summary>
    private Move[] WaysTo(ChessEngine.Board board, int square) =>
        [.. rules.GenerateMoves(board).Where(move => move.StartSquare == selected && move.TargetSquare == square)];

    /// <summary>The move that is complete with this square, if it is one.</summary>
    private async Task<Move?> Choose(ChessEngine.Board board, int square)
    {
        var ways = WaysTo(board, square);
        if (ways.Length == 0)
        {
            Select(board, square);
            return null;
        }
        audio?.PlayAtCamera("effects/move");
        if (!ways[0].IsPromotion) return ways[0];
        var kind = await promotion.Promote(view, ways[0]);
        if (kind is null) Reset();
        return kind is null ? null : ways.First(move => move.PromotionPieceType == kind);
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

    /// <summary>Shows where the piece on a square can go. False when it can't go anywhere.</summary>
    private bool Mark(ChessEngine.Board board, int square)
    {
        var (from, up) = (view.CellOf(square), view.AreUpsideDown ? -1 : 1);
        markers.HighlightCell(from, tiles.Selected);
        var ways = rules.GenerateMoves(board).Where(move => move.StartSquare == square).ToArray();
        foreach (var target in ways.Select(move => move.TargetSquare).Distinct())
        {
            var cell = view.CellOf(target);
            var distance = (cell - from).Steps;
            var isHidden = view.PieceAt(cell - new Cell(0, up)) is not null;
            if (view.PieceOn(target) is not null) markers.HighlightCell(cell, tiles.Take, distance);
            else markers.HighlightCell(cell, isHidden ? tiles.GoOver : tiles.Go, distance, isHidden ? LiftAbove * up : 0);
        }
        return ways.Length > 0;
    }

    /// <summary>Shows that the piece can't go there. While the king is in check, that is the reason, so he calls.</summary>
    private void Refuse(ChessEngine.Board board, MultiplayerChessPiece piece)
    {
        piece.Refuse();
        audio?.PlayAtCamera("effects/refusal");
        if (!board.IsInCheck()) return;
        var king = view.Pieces.First(one => one.PieceType == (Piece.King | Colour));
        if (king != piece) king.Call();
    }
}
