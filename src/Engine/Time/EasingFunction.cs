namespace Pawnhollow.Engine;

/// <summary>An easing curve in its classic form: elapsed time, start value, change in value, duration.</summary>
public delegate float EasingFunction(float t, float b, float c, float d);
