namespace Pawnhollow.Engine;

/// <summary>A part of a clip that is played without interruption.</summary>
internal readonly record struct ClipSegment(float From, float To, float Speed = 1);
