namespace Pawnhollow;

/// <summary>Receives the player's progress through the story.</summary>
public interface ILevelAnalytics
{
    /// <summary>Called when the player enters a part of a world.</summary>
    void NotifyWorldStart(string world, int chunk);

    /// <summary>Called when the player completes a part of a world.</summary>
    void NotifyWorldEnd(WorldContext world);
}
