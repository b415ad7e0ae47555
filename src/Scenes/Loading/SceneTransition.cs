namespace Pawnhollow.Scenes;

/// <summary>How the way from one scene to another looks.</summary>
/// <param name="Transitioner">The name of the <see cref="TransitionerTemplate"/>.</param>
public sealed record SceneTransition(string Transitioner)
{
    public OutroMode OutroMode { get; init; }

    /// <summary>Seconds that pass before the screen gets ready to go, and once more before it goes.</summary>
    public double OutroDelay { get; init; }

    /// <summary>Whether the scenes behind it get no touches.</summary>
    public bool BlocksTouches { get; init; } = true;
}
