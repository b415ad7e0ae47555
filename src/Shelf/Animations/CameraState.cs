namespace Pawnhollow.Shelf;

/// <summary>Target of a <see cref="CameraAnimator"/>: the size of a camera's view.</summary>
/// <param name="Size">Half the height, in world units.</param>
public sealed record CameraState(float Size = 5)
{
    public double Duration { get; init; }

    public Ease Ease { get; init; }
}
