namespace Pawnhollow.Engine;

/// <summary>A curve in its classic form: elapsed time, start value, change, duration.</summary>
public delegate float EasingFunction(float t, float b, float c, float d);
