namespace Pawnhollow;

/// <summary>Marks the place of its object on the map.</summary>
public sealed class MapBeacon(MapBeaconType type) : Component
{
    [Inject] private readonly MapBeaconViewer viewer = null!;

    public MapBeaconType BeaconType => type;

    protected override void SwitchedOn() => viewer.Register(this);

    protected override void SwitchedOff() => viewer.Alive()?.Unregister(this);
}
