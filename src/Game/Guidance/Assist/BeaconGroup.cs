namespace Pawnhollow;

/// <summary>
/// One step of a chain of hints. Shows the beacons on and below its object until all goals on its object are reached; then the next group
/// opens.
/// </summary>
public sealed class BeaconGroup : Component
{
    [Inject] private readonly BeaconSystem beaconSystem = null!;

    private BeaconGroupGoal[] goals = [];
    private Beacon[] beacons = [];
    private Routine? change;

    public event Action<BeaconGroup>? BecameAccomplished;

    /// <summary>Whether the group is open.</summary>
    public bool Active
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            Refresh();
        }
    } = true;

    /// <summary>Hides the beacons, unless <see cref="IgnoresSilence"/> is set.</summary>
    public bool Silent
    {
        get;
        set
        {
            field = value;
            UpdateBeacons(animated: true);
        }
    } = true;

    /// <summary>Whether its beacons are shown even if <see cref="Silent"/> is set.</summary>
    public bool IgnoresSilence { get; init; }

    /// <summary>Whether all goals have been reached. Stays true until it is reset here.</summary>
    public bool Accomplished
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (value) BecameAccomplished.Raise(this);
        }
    }

    /// <summary>The object that has to reach the goals.</summary>
    public GameObject? Target
    {
        get;
        set
        {
            field = value;
            foreach (var goal in goals) goal.Target = value;
        }
    }

    /// <summary>Delay before the beacons are shown, in seconds.</summary>
    public double ShowBeaconsDelay { get; init; }

    public double HideBeaconsDelay { get; init; }

    /// <summary>
    /// Additional beacon types to hide when the group is accomplished. Types with <see cref="BeaconType.MandatoryHideOnAccomplishment"/>
    /// are always hidden.
    /// </summary>
    public IReadOnlyList<BeaconType> HiddenBeaconsOnAccomplished { get; init; } = [];

    public IReadOnlyList<Beacon> Beacons => beacons;

    protected override void OnCreated()
    {
        goals = [.. GameObject.All<BeaconGroupGoal>()];
        foreach (var goal in goals) goal.AccomplishmentChanged += UpdateAccomplishment;
        beacons = [.. GameObject.AllBelow<Beacon>()];
        beaconSystem.Register(this);
        Target = Target;
        UpdateBeacons(animated: false);
        UpdateGoals();
    }

    protected override void OnEnabled() => Refresh();

    protected override void OnDisabled()
    {
        UpdateBeacons(animated: false);
        UpdateGoals();
    }

    protected override void OnDestroyed()
    {
        foreach (var goal in goals) goal.AccomplishmentChanged -= UpdateAccomplishment;
        beaconSystem.IfAlive()?.Unregister(this);
    }

    private void Refresh()
    {
        UpdateBeacons(animated: true);
        UpdateGoals();
    }

    /// <summary>Shows or hides the beacons after the delay. Cancels the previous change.</summary>
    private void UpdateBeacons(bool animated)
    {
        change?.Stop();
        var delay = Enabled && Active && !Accomplished ? ShowBeaconsDelay : HideBeaconsDelay;
        if (!animated || !IsActive || delay <= 0) Show();
        else
        {
            change = Run(async () =>
            {
                await Seconds(delay);
                Show();
            });
        }
    }

    private void Show()
    {
        foreach (var beacon in beacons.Where(beacon => beacon.IsAlive)) beacon.Active = IsShown(beacon);
    }

    private bool IsShown(Beacon beacon)
    {
        if (!Enabled || Silent && !IgnoresSilence) return false;
        return Accomplished
            ? !beacon.Type.MandatoryHideOnAccomplishment && !HiddenBeaconsOnAccomplished.Contains(beacon.Type)
            : Active;
    }

    private void UpdateGoals()
    {
        foreach (var goal in goals) goal.Enabled = GameObject.IsActiveInTree && Active && !goal.Accomplished;
    }

    private void UpdateAccomplishment(BeaconGroupGoal changed)
    {
        if (Array.TrueForAll(goals, goal => goal.Accomplished)) Accomplished = true;
    }
}
