using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Where one measure of an object leads, and in which time.</summary>
public sealed record TransformData(TransformType Type, Vector2 Value, double Duration = 0, Ease Ease = Ease.Linear)
{
    /// <summary>For angles in degrees, and for sizes that are the same both ways.</summary>
    public TransformData(TransformType type, float value, double duration = 0, Ease ease = Ease.Linear)
        : this(type, new Vector2(value), duration, ease)
    {
    }
}
