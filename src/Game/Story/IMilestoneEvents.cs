namespace Pawnhollow;

/// <summary>Reports milestones of the player to the publisher's service. Bound only in products with family accounts.</summary>
public interface IMilestoneEvents
{
    /// <param name="milestoneName">Identifies the milestone; contains nothing personal.</param>
    void TriggerMilestoneEvent(string milestoneName);
}
