using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>Knows who can be touched, and who of them lies foremost under a point of the window.</summary>
internal sealed class HitTester(Game game)
{
    private readonly List<TouchArea> areas = [];
    private List<Canvas>? canvases;

    /// <summary>The canvases from front to back, the other way round than they are drawn.</summary>
    public IReadOnlyList<Canvas> Canvases => canvases ??= [.. game.Scenes.Loaded.Prepend(game.Scenes.PersistentScene)
        .SelectMany(scene => scene.All<Canvas>()).Where(canvas => canvas.IsOn).OrderBy(canvas => canvas.Order).Reverse()];

    /// <summary>A canvas came, went or changed its order.</summary>
    public void ForgetCanvases() => canvases = null;

    public void Add(TouchArea area) => areas.Add(area);

    public void Remove(TouchArea area) => areas.Remove(area);

    /// <summary>The foremost element that takes touches there or keeps them from the world.</summary>
    public Element? FindElement(Vector2 point)
    {
        for (var i = 0; i < Canvases.Count; i++)
        {
            if (Canvases[i].Hit(point) is { } found) return found;
        }
        return null;
    }

    /// <summary>Whether a finger could reach it now: nothing lies over it.</summary>
    public bool IsReachable(Control one)
    {
        // What a list has scrolled away is reached by way of the list.
        var seen = one.GameObject.Parent?.FindAbove<ScrollArea>() ?? (Element)one;
        var front = FindElement(seen.ScreenPosition);
        for (var gameObject = front?.GameObject; gameObject is not null; gameObject = gameObject.Parent)
        {
            if (gameObject == seen.GameObject) return true;
        }
        return false;
    }

    public TouchArea? FindArea(Vector2 point)
    {
        if (FindElement(point) is { } element) return element.Receiver;
        if (game.Display.Camera is not { } camera) return null;
        var world = camera.ToWorld(point);
        TouchArea? found = null;
        foreach (var area in areas)
        {
            if (area.Shape is not null && area.Contains(world) && (found is null || IsBefore(area, found))) found = area;
        }
        return found;
    }

    /// <summary>The middle of what is seen under a name or the end of a path, in pixels of the window.</summary>
    public Vector2? Find(string name)
    {
        var element = Canvases.SelectMany(canvas => canvas.GameObject.AllBelow<Element>().Reverse())
            .Where(element => IsNamed(element.GameObject, name) && element.IsSeen).OrderBy(element => element.Receiver is null).FirstOrDefault();
        return element?.ScreenPosition
            ?? areas.Where(area => area.Shape is not null && IsNamed(area.GameObject, name)).MaxBy(area => area.Order)?.ScreenPosition;
    }

    private static bool IsNamed(GameObject gameObject, string name) =>
        gameObject.Name == name || gameObject.Path.EndsWith("/" + name, StringComparison.Ordinal);

    private static bool IsBefore(TouchArea one, TouchArea other) =>
        one.Order > other.Order || one.Order == other.Order && one.GameObject.WorldPosition.Y <= other.GameObject.WorldPosition.Y;
}
