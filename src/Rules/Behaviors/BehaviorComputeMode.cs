namespace Pawnhollow.Rules;

/// <summary>How a piece chooses between several behaviours.</summary>
public enum BehaviorComputeMode
{
    Random,
    FirstIn,
    Cycle,
    All,
    None,
}
