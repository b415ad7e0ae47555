namespace Pawnhollow;

/// <summary>Marks the object that the beacons guide: the player's piece.</summary>
public sealed class BeaconAgent : Component
{
    [Inject] private readonly BeaconSystem beaconSystem = null!;

    /// <summary>Area around the object in which a beacon counts as near. If null, the compass uses its own distance.</summary>
    public Area? BeaconVisibilityArea { get; init; }

    protected override void OnEnabled() => beaconSystem.Register(this);

    protected override void OnDisabled() => beaconSystem.IfAlive()?.Unregister(this);
}
