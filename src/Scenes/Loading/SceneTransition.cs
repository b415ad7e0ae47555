namespace Pawnhollow.Scenes;

/// <summary>Settings of the transition between two scenes.</summary>
/// <param name="Transitioner">The name of the <see cref="TransitionerTemplate"/>.</param>
public sealed record SceneTransition(string Transitioner)
{
    public OutroMode OutroMode { get; init; }

    /// <summary>Delay in seconds, applied twice: before the outro begins, and again before the screen is uncovered.</summary>
    public double OutroDelay { get; init; }

    /// <summary>Whether the transition screen blocks input to the scenes behind it.</summary>
    public bool BlocksTouches { get; init; } = true;
}
