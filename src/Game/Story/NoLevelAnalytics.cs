namespace Pawnhollow;

/// <summary>Tells nobody.</summary>
public sealed class NoLevelAnalytics : ILevelAnalytics
{
    public void NotifyWorldStart(string world, int chunk)
    {
    }

    public void NotifyWorldEnd(WorldContext world)
    {
    }
}
