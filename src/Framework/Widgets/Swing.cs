namespace Pawnhollow.Framework;

/// <summary>Swings its object from side to side.</summary>
public sealed class Swing : Component
{
    private float elapsed;

    /// <summary>How fast, as an angle a second.</summary>
    public float Speed { get; init; } = 1.5f;

    /// <summary>How far each way, in its parent.</summary>
    public float Amplitude { get; init; } = 3;

    protected override void Update()
    {
        elapsed += GameObject.DeltaTime;
        GameObject.Position = GameObject.Position with { X = Amplitude * MathF.Sin(elapsed * Speed) };
    }
}
