namespace Pawnhollow;

/// <summary>Where the ground ends for the eye, so that no piece is seen standing in the sky or behind the paper in front.</summary>
public sealed class Horizon
{
    /// <summary>So many units before it no piece is seen: there the squares have run out into plain land.</summary>
    private const float Bare = 0.6f;

    /// <summary>Within so many units before that everybody fades.</summary>
    private const float Haze = 0.4f;

    /// <summary>Within so many units above the paper in front, too.</summary>
    private const float Rim = 0.2f;

    /// <summary>The y of the horizon in the world, for this place of the camera; null when no sky is seen.</summary>
    public float? HorizonY { get; set; }

    /// <summary>Behind the paper in front, for this place of the camera: a piece that stands lower is not seen. Null when there is none.</summary>
    public float? ForegroundY { get; set; }

    /// <summary>The y of the upper edge of that paper, as one sees it.</summary>
    public float? ForegroundTopY { get; set; }

    /// <summary>From 1, in full sight, to 0, behind the horizon or the paper in front.</summary>
    public float GetOpacity(GameObject gameObject)
    {
        var feet = gameObject.WorldPosition.Y + BodyFactory.Feet.Y;
        var above = HorizonY is { } line ? (line - feet - Bare) / Haze : 1;
        var below = ForegroundY is { } front ? (feet - front) / Rim : 1;
        return Math.Clamp(MathF.Min(above, below), 0, 1);
    }
}
