namespace Pawnhollow.Rules;

/// <summary>How a piece chooses between several behaviours.</summary>
public enum BehaviorComputeMode
{
    Random,
    /// <summary>The first one that can act now.</summary>
    FirstIn,
    Cycle,
    All,
    None,
}
