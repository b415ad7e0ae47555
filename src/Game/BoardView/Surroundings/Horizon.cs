namespace Pawnhollow;

/// <summary>Where the ground ends for the eye, so that nobody is seen standing in the sky.</summary>
public sealed class Horizon
{
    /// <summary>Within so many units before it everybody fades.</summary>
    private const float Haze = 0.4f;

    /// <summary>The y of the horizon in the world, for this place of the camera; null when no sky is seen.</summary>
    public float? Line { get; set; }

    /// <summary>From 1, close to the child, to 0, behind the horizon.</summary>
    public float NearnessOf(Thing thing) =>
        Line is { } line ? Math.Clamp((line - thing.WorldPosition.Y - Standing.Feet.Y) / Haze, 0, 1) : 1;
}
