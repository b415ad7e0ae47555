namespace Pawnhollow;

/// <summary>Marks whom the beacons lead: the child's piece.</summary>
public sealed class BeaconAgent : Component
{
    [Inject] private readonly BeaconSystem beaconSystem = null!;

    /// <summary>Around it in the world. A beacon in there is near; without it the compass has a distance of its own.</summary>
    public Area? BeaconVisibilityArea { get; init; }

    protected override void OnEnabled() => beaconSystem.Register(this);

    protected override void OnDisabled() => beaconSystem.IfAlive()?.Unregister(this);
}
