namespace Pawnhollow;

/// <summary>Hears how far the child got.</summary>
public interface ILevelAnalytics
{
    /// <summary>The child has come to the end of this part of the world.</summary>
    void NotifyWorldEnd(WorldContext world);
}
