using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Knows all beacons of a scene and which of them are open. The groups below one object are a chain: each opens when the one before it is
/// accomplished. Silent, none is seen: that is the child's own switch.
/// </summary>
public sealed class BeaconSystem : Component
{
    private readonly List<BeaconGroup> beaconGroups = [];
    private readonly List<Beacon> beacons = [];
    private readonly List<Beacon> beaconVisibles = [];

    [Inject] private readonly BeaconSystemSettings settings = null!;

    /// <summary>Hears of each change of <see cref="Silent"/>.</summary>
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

    /// <summary>Who is led: the child's piece.</summary>
    public BeaconAgent? BeaconAgent
    {
        get;
        private set
        {
            field = value;
            foreach (var group in beaconGroups) group.Target = value.IfAlive()?.GameObject;
        }
    }

    /// <summary>Those that are shown, in the order in which they came.</summary>
    public IReadOnlyList<Beacon> Beacons => beacons;

    /// <summary>Those of them that are in view.</summary>
    public IReadOnlyList<Beacon> BeaconVisibles => beaconVisibles;

    public IReadOnlyList<BeaconGroup> BeaconGroups => beaconGroups;

    public IEnumerable<BeaconGroup> BeaconGroupsActive => beaconGroups.Where(group => group.Active);

    /// <summary>The last one that opened after another.</summary>
    public BeaconGroup? BeaconGroupCurrent { get; private set; }

    /// <summary>The one nearest to a place; of two, the one that came first.</summary>
    public Beacon? GetNearestBeacon(Vector2 position) =>
        beacons.MinBy(beacon => Vector2.DistanceSquared(beacon.GameObject.WorldPosition, position));

    /// <summary>Of those in view that belong to the same goal, the one nearest to it; else the beacon itself.</summary>
    public Beacon GetNearestVisibleBeaconToGoal(Beacon beacon) =>
        beaconVisibles.Where(one => one.GameObject.Parent == beacon.GameObject.Parent)
            .MinBy(one => Vector2.DistanceSquared(one.GameObject.WorldPosition, one.GameObject.Parent!.WorldPosition)) ?? beacon;

    /// <summary>Opens in each chain whatever is next.</summary>
    public void OpenNextGroups()
    {
        foreach (var chain in beaconGroups.GroupBy(group => group.GameObject.Parent).ToArray())
            Open(chain.OrderBy(group => group.GameObject.SiblingIndex).ToArray());
    }

    internal void Register(Beacon beacon)
    {
        beacons.Add(beacon);
        beacon.CulledChanged += Look;
    }

    internal void Unregister(Beacon beacon)
    {
        beacons.Remove(beacon);
        beacon.CulledChanged -= Look;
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
        group.BecameAccomplished += HandOver;
        if (BeaconAgent.IfAlive() is { } agent) group.Target = agent.GameObject;
        // Also those that have yet to be created.
        Open(group.GameObject.Parent!.Children.Select(child => child.Find<BeaconGroup>()).OfType<BeaconGroup>().ToArray());
        UpdateBeaconGroupSilent();
    }

    internal void Unregister(BeaconGroup group)
    {
        group.BecameAccomplished -= HandOver;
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

    /// <summary>Opens the first group of a chain and each one behind an accomplished one, unless they are accomplished themselves.</summary>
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

    private void HandOver(BeaconGroup group)
    {
        group.Active = false;
        if (group.GameObject.Parent!.Children.ElementAtOrDefault(group.GameObject.SiblingIndex + 1)?.Find<BeaconGroup>() is not { } next) return;
        next.Active = true;
        BeaconGroupCurrent = next;
    }

    private void Look(Beacon beacon)
    {
        if (beacon.Culled) beaconVisibles.Remove(beacon);
        else if (!beaconVisibles.Contains(beacon)) beaconVisibles.Add(beacon);
    }
}
