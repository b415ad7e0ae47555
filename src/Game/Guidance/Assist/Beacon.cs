namespace Pawnhollow;

/// <summary>Marks a place to which the child's piece should go, and knows whether that is in view. How it looks says its renderer.</summary>
public sealed class Beacon : Component
{
    [Inject] private readonly BeaconSystem beaconSystem = null!;

    private VisibilityWatcher? culling;

    public required BeaconType Type { get; init; }

    /// <summary>How far it reaches around its place, in units.</summary>
    public float CullingRadius { get; init; } = 1;

    /// <summary>Whether it is shown. One without a renderer sleeps otherwise, with its object.</summary>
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

    /// <summary>Whether it is out of view.</summary>
    public bool Culled { get; private set; } = true;

    /// <summary>It has come into view, or has left it.</summary>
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
