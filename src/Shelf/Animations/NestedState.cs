namespace Pawnhollow.Shelf;

/// <summary>The state to which some animators lead together.</summary>
public sealed record NestedState(string StateName, params StateAnimator[] Animators);
