namespace Pawnhollow.Scenes;

/// <summary>Maps pairs of scenes to transitions.</summary>
public sealed record SceneTransitionSettings
{
    /// <summary>The transition between scenes that match no entry of <see cref="Transitions"/>.</summary>
    public SceneTransition? FallbackTransition { get; init; }

    public IReadOnlyList<SceneTransitionSetting> Transitions { get; init; } = [];

    /// <summary>Returns the transition of the first matching entry, which may be null for none.</summary>
    public SceneTransition? GetTransition(string from, string to) =>
        Transitions.FirstOrDefault(entry => entry.Matches(from, to)) is { } found ? found.Transition : FallbackTransition;
}
