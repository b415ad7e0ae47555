namespace Pawnhollow.Shelf;

/// <summary>Target of a <see cref="GroupAnimator"/>: opacity of an element with all its children.</summary>
/// <param name="Alpha">From 0 (invisible) to 1.</param>
public sealed record GroupState(float Alpha)
{
    public double Duration { get; init; }

    public Ease Ease { get; init; }

    /// <summary>Whether the element accepts touches, effective from the start of the animation.</summary>
    public bool BlocksTouches { get; init; } = Alpha > 0;
}
