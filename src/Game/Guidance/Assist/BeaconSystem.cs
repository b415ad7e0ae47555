using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Manages all beacons of a scene. The groups below one object form a chain: each opens when the previous one is accomplished.
/// <see cref="Silent"/> is controlled by the player and hides them, except in groups that ignore it.
/// </summary>
public sealed class BeaconSystem : Component
{
    private readonly List<BeaconGroup> beaconGroups = [];
    private readonly List<Beacon> beacons = [];
    private readonly List<Beacon> beaconVisibles = [];

    [Inject] private readonly BeaconSystemSettings settings = null!;

    /// <summary>Raised when <see cref="Silent"/> changes.</summary>
    public event Action<bool>? SilentChanged;

    public bool Silent
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            UpdateBeaconGroupSilent();
            SilentChanged.Raise(value);
        }
    }

    /// <summary>The guided object, by default the player's piece.</summary>
    public BeaconAgent? BeaconAgent
    {
        get;
        set
        {
            field = value;
            foreach (var group in beaconGroups) group.Target = value.IfAlive()?.GameObject;
        }
    }

    /// <summary>The active beacons, in the order of their activation.</summary>
    public IReadOnlyList<Beacon> Beacons => beacons;

    /// <summary>The active beacons that are in view.</summary>
    public IReadOnlyList<Beacon> BeaconVisibles => beaconVisibles;

    public IReadOnlyList<BeaconGroup> BeaconGroups => beaconGroups;

    public IEnumerable<BeaconGroup> BeaconGroupsActive => beaconGroups.Where(group => group.Active);

    /// <summary>The group that was opened last as the successor of another one.</summary>
    public BeaconGroup? BeaconGroupCurrent { get; private set; }

    /// <summary>The nearest active beacon. If two are equally near, the older one.</summary>
    public Beacon? GetNearestBeacon(Vector2 position) =>
        beacons.MinBy(beacon => Vector2.DistanceSquared(beacon.GameObject.WorldPosition, position));

    /// <summary>
    /// The visible beacon with the same parent that is nearest to that parent. Without any, returns <paramref name="beacon"/>.
    /// </summary>
    public Beacon GetNearestVisibleBeaconToGoal(Beacon beacon) =>
        beaconVisibles.Where(one => one.GameObject.Parent == beacon.GameObject.Parent)
            .MinBy(one => Vector2.DistanceSquared(one.GameObject.WorldPosition, one.GameObject.Parent!.WorldPosition)) ?? beacon;

    /// <summary>In each chain, opens the beacon group that comes next.</summary>
    public void OpenNextGroups()
    {
        foreach (var chain in beaconGroups.GroupBy(group => group.GameObject.Parent).ToArray())
            Open(chain.OrderBy(group => group.GameObject.SiblingIndex).ToArray());
    }

    internal void Register(Beacon beacon)
    {
        beacons.Add(beacon);
        beacon.CulledChanged += UpdateVisibility;
    }

    internal void Unregister(Beacon beacon)
    {
        beacons.Remove(beacon);
        beacon.CulledChanged -= UpdateVisibility;
        beaconVisibles.Remove(beacon);
    }

    internal void Register(BeaconAgent agent) => BeaconAgent = agent;

    internal void Unregister(BeaconAgent agent)
    {
        if (BeaconAgent == agent) BeaconAgent = null;
    }

    internal void Register(BeaconGroup group)
    {
        beaconGroups.Add(group);
        group.BecameAccomplished += OpenSuccessor;
        if (BeaconAgent.IfAlive() is { } agent) group.Target = agent.GameObject;
        // Includes groups of the chain that are not registered yet.
        Open(group.GameObject.Parent!.Children.Select(child => child.Find<BeaconGroup>()).OfType<BeaconGroup>().ToArray());
        UpdateBeaconGroupSilent();
    }

    internal void Unregister(BeaconGroup group)
    {
        group.BecameAccomplished -= OpenSuccessor;
        beaconGroups.Remove(group);
    }

    protected override void OnStarted()
    {
        if (settings.StartOnAwake) OpenNextGroups();
        if (settings.SilentOnAwake) Silent = true;
        UpdateBeaconGroupSilent();
    }

    private void UpdateBeaconGroupSilent()
    {
        foreach (var group in beaconGroups.ToArray()) group.Silent = Silent;
    }

    /// <summary>Opens each group that is not accomplished itself and is the first of the chain or follows an accomplished one.</summary>
    private void Open(IEnumerable<BeaconGroup> chain)
    {
        BeaconGroup? previous = null;
        foreach (var group in chain)
        {
            group.Active = !group.Accomplished && previous is null or { Accomplished: true };
            if (group.Active && previous is not null) BeaconGroupCurrent = group;
            previous = group;
        }
    }

    private void OpenSuccessor(BeaconGroup group)
    {
        group.Active = false;
        if (group.GameObject.Parent!.Children.ElementAtOrDefault(group.GameObject.SiblingIndex + 1)?.Find<BeaconGroup>() is not { } next) return;
        next.Active = true;
        BeaconGroupCurrent = next;
    }

    private void UpdateVisibility(Beacon beacon)
    {
        if (beacon.Culled) beaconVisibles.Remove(beacon);
        else if (!beaconVisibles.Contains(beacon)) beaconVisibles.Add(beacon);
    }
}
