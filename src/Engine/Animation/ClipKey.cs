namespace Pawnhollow.Engine;

/// <summary>A value at a moment, and the curve on which it is reached from the one before.</summary>
public readonly record struct ClipKey(float Time, float Value, Ease Ease = Ease.SineInOut);
