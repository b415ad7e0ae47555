namespace Pawnhollow;

/// <summary>Hears how far the child got.</summary>
public interface ILevelAnalytics
{
    /// <summary>The child has come to a part of a world.</summary>
    void NotifyWorldStart(string world, int chunk);

    /// <summary>The child has come to the end of this part of the world.</summary>
    void NotifyWorldEnd(WorldContext world);
}
