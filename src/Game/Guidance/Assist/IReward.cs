namespace Pawnhollow;

/// <summary>On something that shows beside a field what the child can win there. No arrow covers it.</summary>
public interface IReward;
