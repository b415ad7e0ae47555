namespace Pawnhollow.Engine;

/// <summary>A value at a time, with the easing from the previous keyframe. Can be written as (0.5f, 110, Ease.BackOut).</summary>
public readonly record struct Keyframe(float Time, float Value, Ease Ease = Ease.SineInOut)
{
    public static implicit operator Keyframe((float Time, float Value) key) => new(key.Time, key.Value);

    public static implicit operator Keyframe((float Time, float Value, Ease Ease) key) => new(key.Time, key.Value, key.Ease);
}
