namespace Pawnhollow.Shelf;

/// <summary>How much of the world a camera shows.</summary>
/// <param name="Size">Half the height, in units of the world.</param>
public sealed record CameraState(float Size = 5)
{
    public double Duration { get; init; }

    public Ease Ease { get; init; }
}
