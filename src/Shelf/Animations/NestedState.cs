namespace Pawnhollow.Shelf;

/// <summary>Names a state that several animators play at the same time.</summary>
public sealed record NestedState(string StateName, params StateAnimator[] Animators);
