namespace Pawnhollow;

/// <summary>A scene that tells of its boards before it is loaded.</summary>
public interface IBoardGuide
{
    /// <summary>What lies round them, such as "beach".</summary>
    string Place { get; }

    IReadOnlyList<BoardPlan> ReadPlans(string assetsFolder);
}
