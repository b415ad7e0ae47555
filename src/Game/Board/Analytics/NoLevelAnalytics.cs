namespace Pawnhollow;

/// <summary>Tells nobody.</summary>
public sealed class NoLevelAnalytics : ILevelAnalytics
{
    public void NotifyWorldEnd(WorldContext world)
    {
    }
}
