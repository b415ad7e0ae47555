namespace Pawnhollow;

/// <summary>Marks an object beside a battle board that shows the reward. The arrow must not cover it.</summary>
public interface IVisibleReward;
