namespace Pawnhollow;

/// <summary>
/// Marks an object beside a battle board that shows the reward. The arrow of <see cref="ObjectiveMarker"/> must not cover it.
/// </summary>
public interface IVisibleReward;
