namespace Pawnhollow.Rules;

/// <summary>How several behaviours of a piece go together.</summary>
public enum BehaviorComputeMode
{
    Random,
    FirstIn,
    Cycle,
    All,
    None,
}
