namespace Pawnhollow.Shelf;

/// <summary>How much of a part of the interface is seen.</summary>
/// <param name="Alpha">From 0, unseen, to 1.</param>
public sealed record GroupState(float Alpha)
{
    public double Duration { get; init; }

    public Ease Ease { get; init; }

    /// <summary>Whether it takes touches, from the start of the way on.</summary>
    public bool BlocksTouches { get; init; } = Alpha > 0;
}
