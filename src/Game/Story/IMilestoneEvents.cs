namespace Pawnhollow;

/// <summary>Hears what a child reaches that its family may be told of. Only a product that can tell the family binds it.</summary>
public interface IMilestoneEvents
{
    /// <param name="milestoneName">The same for every child who gets there.</param>
    void TriggerMilestoneEvent(string milestoneName);
}
