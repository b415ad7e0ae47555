namespace Pawnhollow;

/// <summary>
/// Logs the progress through the story as anonymous analytics events. Parts of worlds are levels, numbered across all worlds. Also reports
/// completed levels as milestones, if the product supports that.
/// </summary>
public sealed class ChessAnalyticsManager(IAnalytics analytics, WorldSystem worldSystem, InventorySystem inventorySystem, Catalogue content,
    IMilestoneEvents? milestones = null)
{
    /// <summary>Called when the player enters a part of a world.</summary>
    public void NotifyWorldStart(string world, int chunk) => Log("Start Level", world, chunk, isComplete: false);

    /// <summary>Called when the player completes a part of a world.</summary>
    public void NotifyWorldEnd(WorldContext world) => NotifyWorldEnd(world.World.Name, world.Chunk, world.FinishedCount);

    /// <param name="world">Name of the world.</param>
    /// <param name="chunk">Index of the part.</param>
    /// <param name="finishedCount">Number of completions including this one. Only the first one is reported.</param>
    public void NotifyWorldEnd(string world, int chunk, int finishedCount)
    {
        if (finishedCount != 1) return;
        Log("Complete Level", world, chunk, isComplete: true);
        milestones?.TriggerMilestoneEvent($"Complete {world}{chunk}");
    }

    private void Log(string eventName, string world, int chunk, bool isComplete)
    {
        var levels = worldSystem.Worlds.SelectMany(one => one.Order.Select(number => (one.Name, Number: number))).ToList();
        var level = levels.IndexOf((world, chunk));
        var properties = new Dictionary<string, object> { ["level_name"] = $"{world}{chunk}", ["level_index"] = level };
        analytics.SetUserProperties(new Dictionary<string, object>(properties)
        {
            ["game_completion_percentage"] = (Math.Max(level, 0) + (isComplete ? 1 : 0)) / (float)levels.Count,
            ["crowns"] = inventorySystem.Inventory.Count(content.Get<Item>("crown")),
        });
        analytics.LogEvent(eventName, properties);
    }
}
