namespace Pawnhollow;

/// <summary>Shows the selection in a battle: the selected piece, its moves, and the other pieces that can be selected.</summary>
public sealed class BattleSelection : Component
{
    [Inject] private readonly AudioSystem audio = null!;
    [Child] private BoardHighlight highlight = null!;
    [Child] private BattlePieceSelector selector = null!;

    private Board board = null!;
    private MarkerPool pool = null!;
    private AudioEvent? sound;
    private BoardSpriteRenderer? marker;
    private BoardSpriteRenderer? checkMarker;

    /// <summary>Marker below the selected piece.</summary>
    public required BoardObjectTile SelectedTile { get; init; }

    /// <summary>Marker below a king that is in check.</summary>
    public required BoardObjectTile CheckTile { get; init; }

    /// <param name="field">The battle board.</param>
    /// <param name="choosePieceAudio">Played when a piece is marked.</param>
    public void Begin(Board field, AudioEvent? choosePieceAudio)
    {
        (board, sound) = (field, choosePieceAudio);
        highlight.Board = field;
        pool ??= new MarkerPool(GameObject);
    }

    /// <summary>Removes all markers except that of a king in check.</summary>
    public void Clear()
    {
        Mark(null);
        selector.ClearAll();
        highlight.Reset();
    }

    /// <summary>Marks a piece as selected and plays a sound. The previous mark is removed.</summary>
    /// <param name="piece">The piece, or null to remove the mark only.</param>
    /// <param name="volume">Factor for the volume of the sound.</param>
    public void Mark(BoardPiece? piece, float volume = 1)
    {
        if (marker is not null) pool.Hide(board, marker);
        marker = piece is null ? null : pool.Show(board, SelectedTile, piece.GameObject.WorldPosition);
        if (piece is not null && sound is not null) audio.PlayAtCamera(sound with { Volume = sound.Volume * volume });
    }

    /// <summary>Marks a king in check. Null removes the mark.</summary>
    public void ShowCheck(BoardPiece? king)
    {
        if (checkMarker is not null) pool.Hide(board, checkMarker);
        checkMarker = king is null ? null : pool.Show(board, CheckTile, king.Cell.Centre);
    }

    /// <summary>Marks the legal moves of a piece, without those that would leave its own king in check.</summary>
    public void ShowMoves(BoardPiece piece, BoardHighlighter highlighter)
    {
        var copy = new BoardSimulator(board);
        var allowed = copy.Find(piece) is { } mover
            ? PieceAnalysis.ComputePieceState(mover, copy, copy.GetKing(piece.Team)).AvailableMoves
            : [];
        highlight.HighlightCells(piece, highlighter, forbidden: piece.ComputeMoves(board).Except(allowed).ToHashSet());
    }

    /// <summary>Marks the pieces that the player can move.</summary>
    public void ShowSelectablePieces(IEnumerable<BoardPiece> pieces)
    {
        selector.ClearAll();
        foreach (var piece in pieces) selector.DisplaySelection(piece, board);
    }
}
