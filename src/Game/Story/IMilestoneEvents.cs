namespace Pawnhollow;

/// <summary>Receives milestones to report to the family. Bound only in products that can do that.</summary>
public interface IMilestoneEvents
{
    /// <param name="milestoneName">Identifies the milestone; contains nothing personal.</param>
    void TriggerMilestoneEvent(string milestoneName);
}
