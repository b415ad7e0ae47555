using System.Numerics;

namespace Pawnhollow;

/// <summary>Shows the icons of all beacons on the open map. Must be on an object that is always active.</summary>
/// <param name="map">The map.</param>
/// <param name="container">Element that contains the icons.</param>
public sealed class MapBeaconViewer(MapView map, Element container) : Component
{
    /// <summary>Tap radius of an icon, in canvas units.</summary>
    private const float Reach = 46;

    private readonly Dictionary<MapBeacon, Element> icons = [];

    [Inject(Optional = true)] private readonly Horizon? horizon = null;

    public Element GetIcon(MapBeacon beacon) => icons[beacon];

    internal void Register(MapBeacon beacon)
    {
        var icon = beacon.BeaconType.IconTemplate();
        icons[beacon] = icon;
        container.Add(icon);
    }

    internal void Unregister(MapBeacon beacon)
    {
        if (icons.Remove(beacon, out var icon)) icon.IfAlive()?.GameObject.Destroy();
    }

    protected override void OnCreated()
    {
        map.VisibleChanged += isOpen =>
        {
            if (isOpen) Sort();
        };
        map.TapHandler = Answer;
    }

    protected override void LateUpdate()
    {
        if (!map.IsOpen) return;
        foreach (var (beacon, icon) in icons)
        {
            var type = beacon.BeaconType;
            if (type.LayoutMode != MapBeaconLayoutMode.Fix) continue;
            icon.WorldPosition = beacon.GameObject.WorldPosition + new Vector2(0, type.Height);
            icon.Opacity = horizon?.GetOpacity(beacon.GameObject) ?? 1;
        }
    }

    /// <summary>Handles a tap: the icon hops. A locked one shakes instead, makes the open icons hop and keeps the map open.</summary>
    private bool Answer(Vector2 point)
    {
        var reach = Reach * Game.Display.CanvasScale;
        var (beacon, icon) = icons.Where(pair => Vector2.Distance(pair.Value.ScreenPosition, point) < reach)
            .OrderBy(pair => Vector2.DistanceSquared(pair.Value.ScreenPosition, point)).FirstOrDefault();
        if (icon is null) return false;
        if (!beacon.BeaconType.IsLocked)
        {
            _ = icon.Hop();
            return false;
        }
        Game.Sounds.Play("effects/locked");
        _ = icon.Shake();
        foreach (var (_, open) in icons.Where(pair => pair.Key.BeaconType.IsOpen)) _ = open.Hop(16, 0.5);
        return true;
    }

    /// <summary>Sorts the icons by priority, then by distance: farther ones are drawn behind.</summary>
    private void Sort()
    {
        var order = icons.OrderByDescending(pair => pair.Key.BeaconType.Priority).ThenByDescending(pair => pair.Key.GameObject.Position.Y);
        var index = 0;
        foreach (var (_, icon) in order.ToArray()) icon.GameObject.SiblingIndex = index++;
    }
}
