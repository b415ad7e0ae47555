using System.Numerics;

namespace Pawnhollow;

/// <summary>Shows the beacons of the world on the open map. It is on an object that never sleeps.</summary>
/// <param name="view">The map.</param>
/// <param name="container">In which the pictures are.</param>
public sealed class MapBeaconViewer(View view, Element container) : Component
{
    /// <summary>Seconds for which the pictures still follow their beacons when the map goes away.</summary>
    private const float Afterglow = 2;

    private readonly Dictionary<MapBeacon, Element> icons = [];
    private float invisibleElapsed = Afterglow;

    /// <summary>The picture of a beacon.</summary>
    public Element GetIcon(MapBeacon beacon) => icons[beacon];

    internal void Register(MapBeacon beacon)
    {
        var icon = beacon.BeaconType.IconTemplate();
        icons[beacon] = icon;
        container.Add(icon);
    }

    internal void Unregister(MapBeacon beacon)
    {
        if (icons.Remove(beacon, out var icon)) icon.Alive()?.Thing.Destroy();
    }

    protected override void Created() => view.VisibleAnimated += visible =>
    {
        if (visible) Sort();
        else invisibleElapsed = 0;
    };

    protected override void LateStep()
    {
        if (!view.Visible)
        {
            if (invisibleElapsed >= Afterglow) return;
            invisibleElapsed += Game.Clock.Delta;
        }
        foreach (var (beacon, icon) in icons)
        {
            var type = beacon.BeaconType;
            if (type.LayoutMode == MapBeaconLayoutMode.Fix) icon.WorldPosition = beacon.Thing.WorldPosition + new Vector2(0, type.Height);
        }
    }

    /// <summary>By their priority, and then who is farther away is behind.</summary>
    private void Sort()
    {
        var order = icons.OrderByDescending(pair => pair.Key.BeaconType.Priority).ThenByDescending(pair => pair.Key.Thing.Position.Y);
        var index = 0;
        foreach (var (_, icon) in order.ToArray()) icon.Thing.Index = index++;
    }
}
