namespace Pawnhollow.Shelf;

/// <summary>Moves its object left and right around the origin of its parent, as a sine wave.</summary>
public sealed class Swing : Component
{
    private float elapsed;

    /// <summary>Angular frequency of the wave, in radians per second.</summary>
    public float Speed { get; init; } = 1.5f;

    /// <summary>Largest distance from the centre, in units of the parent.</summary>
    public float Amplitude { get; init; } = 3;

    protected override void Update()
    {
        elapsed += GameObject.DeltaTime;
        GameObject.Position = GameObject.Position with { X = Amplitude * MathF.Sin(elapsed * Speed) };
    }
}
