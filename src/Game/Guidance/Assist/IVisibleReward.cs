namespace Pawnhollow;

/// <summary>Marks something beside a field of battle that shows what the child can win there. No arrow is drawn over it.</summary>
public interface IVisibleReward;
