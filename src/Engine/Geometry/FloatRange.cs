namespace Pawnhollow.Engine;

/// <summary>From one number to another, for values that chance decides. A single number stands for itself.</summary>
public readonly record struct FloatRange(float From, float To)
{
    public static implicit operator FloatRange(float value) => new(value, value);

    public static implicit operator FloatRange((float From, float To) both) => new(both.From, both.To);

    /// <summary>The value at a share of the way, from 0 to 1.</summary>
    public float At(float share) => From + (To - From) * share;
}
