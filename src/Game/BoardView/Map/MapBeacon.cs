namespace Pawnhollow;

/// <summary>Shows an icon for its object on the map.</summary>
public sealed class MapBeacon(MapBeaconType type) : Component
{
    [Inject] private readonly MapBeaconViewer viewer = null!;

    public MapBeaconType BeaconType => type;

    protected override void OnEnabled() => viewer.Register(this);

    protected override void OnDisabled() => viewer.IfAlive()?.Unregister(this);
}
