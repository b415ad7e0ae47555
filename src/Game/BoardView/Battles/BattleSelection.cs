namespace Pawnhollow;

/// <summary>Shows in a battle who is chosen, where it can go, and who else can be chosen.</summary>
public sealed class BattleSelection : Component
{
    [Inject(Optional = true)] private AudioSystem? audio = null;
    [Child] private BoardHighlight highlight = null!;
    [Child] private BattlePieceSelector selector = null!;

    private BattleRuler battle = null!;
    private MarkerPool pool = null!;
    private BoardSpriteRenderer? marker;
    private BoardSpriteRenderer? danger;

    /// <summary>Lies below the chosen piece.</summary>
    public BoardObjectTile? SelectedTile { get; init; }

    /// <summary>Lies below a king that is in check.</summary>
    public BoardObjectTile? CheckTile { get; init; }

    /// <summary>The piece with which the child is about to move.</summary>
    public BoardPiece? Selected { get; private set; }

    private BattleSettings Settings => battle.Settings;

    public void Begin(BattleRuler ruler)
    {
        battle = ruler;
        highlight.Board = ruler.BattleBoard;
        pool ??= new MarkerPool(Thing, MarkerPool.MakeMarker);
    }

    public void SelectPiece(BoardPiece piece)
    {
        Clear();
        Selected = piece;
        piece.Selected = true;
        HighlightPieceMoves(piece);
        SelectPieceUI(piece);
    }

    /// <summary>Nobody is chosen any more, and nothing is marked.</summary>
    public void Clear()
    {
        if (Selected.Alive() is { } before) before.Selected = false;
        Selected = null;
        HideUIPieceSelected();
        selector.ClearAll();
        highlight.Reset();
    }

    /// <summary>Marks a piece, with a sound.</summary>
    public void SelectPieceUI(BoardPiece piece)
    {
        HideUIPieceSelected();
        if (SelectedTile is not null) marker = pool.Show(battle.BattleBoard, SelectedTile, piece.Thing.WorldPosition);
        if (Settings.ChoosePieceAudio is { } sound) audio?.PlayAtCamera(sound);
    }

    public void HideUIPieceSelected()
    {
        if (marker is not null) pool.Hide(battle.BattleBoard, marker);
        marker = null;
    }

    /// <summary>Marks the king that is in check, until it is none.</summary>
    public void ShowCheck(BoardPiece? king)
    {
        if (danger is not null) pool.Hide(battle.BattleBoard, danger);
        danger = king is null || CheckTile is null ? null : pool.Show(battle.BattleBoard, CheckTile, king.Cell.Centre);
    }

    /// <summary>Marks where it can go, but for moves that would leave its own king in check.</summary>
    public void HighlightPieceMoves(BoardPiece piece)
    {
        var board = new BoardSimulator(battle.BattleBoard);
        var allowed = board.Find(piece) is { } copy
            ? PieceAnalysis.ComputePieceState(copy, board, board.GetKing(piece.Team)).AvailableMoves
            : [];
        highlight.HighlightCells(piece, piece.Team == Settings.PlayerTeam ? Settings.HighlightPlayer : Settings.HighlightIA,
            forbidden: piece.ComputeMoves(battle.BattleBoard).Except(allowed).ToHashSet());
    }

    /// <summary>Shows the child with whom it can move.</summary>
    public void ShowSelectablePieces(IEnumerable<BoardPiece> pieces)
    {
        selector.ClearAll();
        foreach (var piece in pieces) selector.DisplaySelection(piece, battle.BattleBoard);
    }
}
