namespace Pawnhollow;

/// <summary>Marks the pieces among which the child can choose.</summary>
public sealed class BattlePieceSelector : Component
{
    private readonly Dictionary<BoardPiece, (BoardSpriteRenderer Marker, Board Board)> selections = [];
    private MarkerPool? pool;

    public BoardObjectTile? Tile { get; init; }

    public void DisplaySelection(BoardPiece piece, Board board)
    {
        if (Tile is null || selections.ContainsKey(piece)) return;
        pool ??= new MarkerPool(Thing, MakeMarker);
        selections[piece] = (pool.Show(board, Tile, piece.Thing.WorldPosition), board);
    }

    public void RemoveSelection(BoardPiece piece)
    {
        if (selections.Remove(piece, out var selection)) pool!.Hide(selection.Board, selection.Marker);
    }

    public void ClearAll()
    {
        foreach (var piece in selections.Keys.ToArray()) RemoveSelection(piece);
    }

    private static Thing MakeMarker()
    {
        var marker = MarkerPool.MakeMarker();
        marker.Add(new BattleSelectorView());
        return marker;
    }
}
