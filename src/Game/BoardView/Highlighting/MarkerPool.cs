using System.Numerics;

namespace Pawnhollow;

/// <summary>Object pool for markers on boards. Unused ones are inactive children of the owner.</summary>
internal sealed class MarkerPool(GameObject owner, Func<GameObject>? template = null)
{
    private readonly Stack<BoardSpriteRenderer> idle = new();

    /// <summary>Creates a marker. Its picture is on a child object, so that it can pulse on its own.</summary>
    public static GameObject MakeMarker() => new("Marker", new BoardSpriteRenderer()) { new GameObject("Body", new Sprite()) };

    public BoardSpriteRenderer Show(Board board, BoardObjectTile tile, Vector2 place)
    {
        if (!idle.TryPop(out var marker)) marker = Make();
        marker.Tile = tile;
        marker.Layer = tile.PreferredLayers.FirstOrDefault();
        marker.GameObject.WorldPosition = place;
        marker.GameObject.Active = true;
        if (marker.Layer is { } layer) board.Renderer?.AddObjectRenderer(marker, layer);
        return marker;
    }

    public void Hide(Board? board, BoardSpriteRenderer marker)
    {
        if (marker.Layer is { } layer) board?.Renderer?.RemoveObjectRenderer(marker, layer);
        marker.GameObject.Active = false;
        idle.Push(marker);
    }

    private BoardSpriteRenderer Make()
    {
        var gameObject = (template ?? MakeMarker)();
        gameObject.Active = false;
        owner.Add(gameObject);
        return gameObject.Get<BoardSpriteRenderer>();
    }
}
