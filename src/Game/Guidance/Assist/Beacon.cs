namespace Pawnhollow;

/// <summary>
/// Marks a position to which the player's piece should go, and tracks whether it is in view. A <see cref="BeaconRenderer"/> on the same
/// object draws it.
/// </summary>
public sealed class Beacon : Component
{
    [Inject] private readonly BeaconSystem beaconSystem = null!;

    private VisibilityWatcher? culling;

    public required BeaconType Type { get; init; }

    /// <summary>Radius around its position that counts as visible, in units.</summary>
    public float CullingRadius { get; init; } = 1;

    /// <summary>Whether the beacon is shown. Without a renderer, the whole object is deactivated instead of faded out.</summary>
    public bool Active
    {
        get;
        set
        {
            field = Enabled = value;
            if (GameObject.Find<BeaconRenderer>() is { } renderer) renderer.Visible = value;
            else GameObject.Active = value;
        }
    } = true;

    /// <summary>Whether the beacon is out of view.</summary>
    public bool Culled { get; private set; } = true;

    /// <summary>Raised when the beacon enters or leaves the view.</summary>
    public event Action<Beacon>? CulledChanged;

    protected override void OnEnabled()
    {
        culling = Game.Display.Watch(GameObject.WorldPosition, CullingRadius);
        Culled = !culling.InView;
        culling.Changed += isInView =>
        {
            Culled = !isInView;
            CulledChanged.Raise(this);
        };
        beaconSystem.Register(this);
    }

    protected override void OnDisabled()
    {
        beaconSystem.IfAlive()?.Unregister(this);
        culling?.Dispose();
    }
}
