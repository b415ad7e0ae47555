using Pawnhollow.Core;

namespace Pawnhollow;

/// <summary>
/// Tells those who make the game how far children get. Each part of a world is a level, and they are numbered through all worlds. Nothing
/// of it names a child. The family, if there is one to tell, hears of each level that is complete.
/// </summary>
public sealed class ChessAnalyticsManager(IAnalytics analytics, WorldSystem worldSystem, InventorySystem inventorySystem, Catalogue content,
    IMilestoneEvents? milestones = null) : ILevelAnalytics
{
    public void NotifyWorldStart(string world, int chunk) => Log("Start Level", world, chunk, isComplete: false);

    public void NotifyWorldEnd(WorldContext world) => NotifyWorldEnd(world.World.Name, world.Chunk, world.FinishedCount);

    /// <param name="world">The name of the world.</param>
    /// <param name="chunk">The number of its part, from 0.</param>
    /// <param name="finishedCount">How often the child has come to its end by now: only the first time counts.</param>
    public void NotifyWorldEnd(string world, int chunk, int finishedCount)
    {
        if (finishedCount != 1) return;
        Log("Complete Level", world, chunk, isComplete: true);
        milestones?.TriggerMilestoneEvent($"Complete {world}{chunk}");
    }

    private void Log(string happened, string world, int chunk, bool isComplete)
    {
        var levels = worldSystem.Worlds.SelectMany(one => one.Chunks.Select((_, number) => (one.Name, Number: number))).ToList();
        var level = levels.IndexOf((world, chunk));
        var properties = new Dictionary<string, object> { ["level_name"] = $"{world}{chunk}", ["level_index"] = level };
        analytics.SetUserProperties(new Dictionary<string, object>(properties)
        {
            ["game_completion_percentage"] = (Math.Max(level, 0) + (isComplete ? 1 : 0)) / (float)levels.Count,
            ["crowns"] = inventorySystem.Inventory.Count(content.Get<Item>("crown")),
        });
        analytics.LogEvent(happened, properties);
    }
}
