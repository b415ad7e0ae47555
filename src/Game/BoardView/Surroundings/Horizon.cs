namespace Pawnhollow;

/// <summary>
/// Tells where the visible ground ends: at the horizon and at the foreground layer. Objects beyond that fade out, so that none seems to
/// stand in the sky.
/// </summary>
public sealed class Horizon
{
    /// <summary>Objects nearer than this to the horizon are invisible, in units: the cells there have faded into open land.</summary>
    private const float HiddenDistance = 0.6f;

    /// <summary>Length of the fade before objects become invisible, in units.</summary>
    private const float FadeDistance = 0.4f;

    /// <summary>Length of the fade above the foreground layer, in units.</summary>
    private const float ForegroundFadeDistance = 0.2f;

    /// <summary>The y of the horizon in the world for the current camera position; null while no sky is visible.</summary>
    public float? HorizonY { get; set; }

    /// <summary>
    /// Objects below this y are hidden behind the foreground layer. Valid for the current camera position; null without that layer.
    /// </summary>
    public float? ForegroundY { get; set; }

    /// <summary>The y of the visible upper edge of the foreground layer; null without that layer.</summary>
    public float? ForegroundTopY { get; set; }

    /// <summary>Returns the opacity of an object: 1 in full view, 0 beyond the horizon or behind the foreground layer.</summary>
    public float GetOpacity(GameObject gameObject)
    {
        var feet = gameObject.WorldPosition.Y + BodyFactory.Feet.Y;
        var above = HorizonY is { } line ? (line - feet - HiddenDistance) / FadeDistance : 1;
        var below = ForegroundY is { } front ? (feet - front) / ForegroundFadeDistance : 1;
        return Math.Clamp(MathF.Min(above, below), 0, 1);
    }
}
