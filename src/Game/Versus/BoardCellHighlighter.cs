using System.Numerics;

namespace Pawnhollow;

/// <summary>Lays markers on the squares of a match, until they are cleared.</summary>
public sealed class BoardCellHighlighter : Component
{
    private const double OpeningTime = 0.15;

    /// <summary>How much later each square opens than the one before it on the way there.</summary>
    private const double OpeningDelay = 0.03;

    private readonly List<BoardSpriteRenderer> markers = [];
    private MarkerPool? pool;

    [Parent] private readonly Board board = null!;

    /// <summary>Lays a marker on a cell, so far above its middle.</summary>
    public void HighlightCell(Cell cell, BoardObjectTile tile, int distance = 0, float lift = 0)
    {
        pool ??= new MarkerPool(GameObject);
        var marker = pool.Show(board, tile, cell.Centre + new Vector2(0, lift));
        markers.Add(marker);
        _ = marker.Run(async () =>
        {
            marker.GameObject.Scale = default;
            if (distance > 1) await Seconds(OpeningDelay * (distance - 1));
            await marker.GameObject.Scale(to: 1, OpeningTime, Ease.BackOut);
        });
    }

    public void Clear()
    {
        foreach (var marker in markers) pool!.Hide(board, marker);
        markers.Clear();
    }
}
