using System.Numerics;

namespace Pawnhollow.Engine;

/// <summary>Finds the foremost touchable element or world object at a window position.</summary>
internal sealed class HitTester(Game game)
{
    private readonly List<TouchArea> areas = [];
    private List<Canvas>? canvases;

    /// <summary>Canvases from front to back, the reverse of the drawing order.</summary>
    public IReadOnlyList<Canvas> Canvases => canvases ??= [.. game.Scenes.Loaded.Prepend(game.Scenes.PersistentScene)
        .SelectMany(scene => scene.All<Canvas>()).Where(canvas => canvas.IsOn).OrderBy(canvas => canvas.Order).Reverse()];

    /// <summary>Clears the cached list after a canvas was added, removed or reordered.</summary>
    public void ForgetCanvases() => canvases = null;

    public void Add(TouchArea area) => areas.Add(area);

    public void Remove(TouchArea area) => areas.Remove(area);

    /// <summary>Returns the foremost element that receives touches at the position or blocks them from the world.</summary>
    public Element? FindElement(Vector2 point)
    {
        for (var i = 0; i < Canvases.Count; i++)
        {
            if (Canvases[i].Hit(point) is { } found) return found;
        }
        return null;
    }

    /// <summary>Whether the control can be touched now, because nothing covers it.</summary>
    public bool IsReachable(Control control)
    {
        // A control scrolled out of view counts as reachable if its scroll area is.
        var seen = control.GameObject.Parent?.FindAbove<ScrollArea>() ?? (Element)control;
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

    /// <summary>
    /// Returns the centre of a visible element or touchable world object in window pixels, by its name or the end of its path.
    /// </summary>
    public Vector2? Find(string name)
    {
        var element = Canvases.SelectMany(canvas => canvas.GameObject.AllBelow<Element>().Reverse())
            .Where(element => IsNamed(element.GameObject, name) && element.IsVisible).OrderBy(element => element.Receiver is null).FirstOrDefault();
        return element?.ScreenPosition
            ?? areas.Where(area => area.Shape is not null && IsNamed(area.GameObject, name)).MaxBy(area => area.Order)?.ScreenPosition;
    }

    private static bool IsNamed(GameObject gameObject, string name) =>
        gameObject.Name == name || gameObject.Path.EndsWith("/" + name, StringComparison.Ordinal);

    private static bool IsBefore(TouchArea area, TouchArea other) =>
        area.Order > other.Order || area.Order == other.Order && area.GameObject.WorldPosition.Y <= other.GameObject.WorldPosition.Y;
}
