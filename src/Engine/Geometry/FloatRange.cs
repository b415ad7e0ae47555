namespace Pawnhollow.Engine;

/// <summary>A range for random values. A single number converts to a range that holds only that number.</summary>
public readonly record struct FloatRange(float From, float To)
{
    public static implicit operator FloatRange(float value) => new(value, value);

    public static implicit operator FloatRange((float From, float To) both) => new(both.From, both.To);

    /// <summary>Interpolates from <see cref="From"/> (0) to <see cref="To"/> (1).</summary>
    public float At(float share) => From + (To - From) * share;
}
