using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>Target value of one transform property, with duration and easing.</summary>
public sealed record TransformData(TransformType Type, Vector2 Value, double Duration = 0, Ease Ease = Ease.Linear)
{
    /// <summary>For angles in degrees and uniform scales.</summary>
    public TransformData(TransformType type, float value, double duration = 0, Ease ease = Ease.Linear)
        : this(type, new Vector2(value), duration, ease)
    {
    }
}
