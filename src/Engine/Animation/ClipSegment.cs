namespace Pawnhollow.Engine;

/// <summary>A piece of a clip that is played in one go.</summary>
internal readonly record struct ClipSegment(float From, float To, float Speed = 1);
