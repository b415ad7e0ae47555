using System.Numerics;

namespace Pawnhollow;

/// <summary>Shows markers on the cells of a match until <see cref="Clear"/>.</summary>
public sealed class BoardCellHighlighter : Component
{
    private const double OpeningTime = 0.15;

    /// <summary>Additional delay per cell of distance, in seconds.</summary>
    private const double OpeningDelay = 0.03;

    private readonly List<BoardSpriteRenderer> markers = [];
    private MarkerPool? pool;

    [Parent] private readonly Board board = null!;

    /// <summary>Shows a marker on a cell, shifted up by <paramref name="lift"/>.</summary>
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
