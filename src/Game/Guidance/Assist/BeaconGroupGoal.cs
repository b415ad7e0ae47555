namespace Pawnhollow;

/// <summary>What has to happen before a <see cref="BeaconGroup"/> on the same object is accomplished. It is on while that is open.</summary>
public abstract class BeaconGroupGoal : Component
{
    public event Action<BeaconGroupGoal>? AccomplishmentChanged;

    /// <summary>Who has to reach it.</summary>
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
