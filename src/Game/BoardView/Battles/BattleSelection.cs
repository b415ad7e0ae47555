namespace Pawnhollow;

/// <summary>Marks in a battle who is about to move, where it can go, and who else can be chosen.</summary>
public sealed class BattleSelection : Component
{
    [Inject(Optional = true)] private AudioSystem? audio = null;
    [Child] private BoardHighlight highlight = null!;
    [Child] private BattlePieceSelector selector = null!;

    private Board board = null!;
    private MarkerPool pool = null!;
    private AudioEvent? sound;
    private BoardSpriteRenderer? marker;
    private BoardSpriteRenderer? danger;

    /// <summary>Lies below the chosen piece.</summary>
    public BoardObjectTile? SelectedTile { get; init; }

    /// <summary>Lies below a king that is in check.</summary>
    public BoardObjectTile? CheckTile { get; init; }

    /// <param name="field">On which the battle is.</param>
    /// <param name="choosePieceAudio">Heard when a piece is marked.</param>
    public void Begin(Board field, AudioEvent? choosePieceAudio)
    {
        (board, sound) = (field, choosePieceAudio);
        highlight.Board = field;
        pool ??= new MarkerPool(GameObject);
    }

    /// <summary>Nothing is marked any more, but for a king in check.</summary>
    public void Clear()
    {
        Mark(null);
        selector.ClearAll();
        highlight.Reset();
    }

    /// <summary>Marks a piece, with a sound, and no other one.</summary>
    /// <param name="piece">The piece; none takes the mark away.</param>
    /// <param name="volume">How much of the sound is heard.</param>
    public void Mark(BoardPiece? piece, float volume = 1)
    {
        if (marker is not null) pool.Hide(board, marker);
        marker = piece is null || SelectedTile is null ? null : pool.Show(board, SelectedTile, piece.GameObject.WorldPosition);
        if (piece is not null && sound is not null) audio?.PlayAtCamera(sound with { Volume = sound.Volume * volume });
    }

    /// <summary>Marks the king that is in check, until it is none.</summary>
    public void ShowCheck(BoardPiece? king)
    {
        if (danger is not null) pool.Hide(board, danger);
        danger = king is null || CheckTile is null ? null : pool.Show(board, CheckTile, king.Cell.Centre);
    }

    /// <summary>Marks where it can go, but for moves that would leave its own king in check.</summary>
    public void ShowMoves(BoardPiece piece, BoardHighlighter highlighter)
    {
        var copy = new BoardSimulator(board);
        var allowed = copy.Find(piece) is { } mover
            ? PieceAnalysis.ComputePieceState(mover, copy, copy.GetKing(piece.Team)).AvailableMoves
            : [];
        highlight.HighlightCells(piece, highlighter, forbidden: piece.ComputeMoves(board).Except(allowed).ToHashSet());
    }

    /// <summary>Shows the child with whom it can move.</summary>
    public void ShowSelectablePieces(IEnumerable<BoardPiece> pieces)
    {
        selector.ClearAll();
        foreach (var piece in pieces) selector.DisplaySelection(piece, board);
    }
}
