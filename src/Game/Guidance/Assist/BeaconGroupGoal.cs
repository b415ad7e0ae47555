namespace Pawnhollow;

/// <summary>
/// Base class for a condition that a <see cref="BeaconGroup"/> on the same object waits for. Enabled while the group is open.
/// </summary>
public abstract class BeaconGroupGoal : Component
{
    public event Action<BeaconGroupGoal>? AccomplishmentChanged;

    /// <summary>The object that has to reach the goal.</summary>
    public GameObject? Target { get; set; }

    public bool Accomplished
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            AccomplishmentChanged.Raise(this);
        }
    }
}
