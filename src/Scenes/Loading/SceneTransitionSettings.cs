namespace Pawnhollow.Scenes;

/// <summary>Which transition belongs between which scenes.</summary>
public sealed record SceneTransitionSettings
{
    /// <summary>For scenes that no row names.</summary>
    public SceneTransition? FallbackTransition { get; init; }

    public IReadOnlyList<SceneTransitionSetting> Transitions { get; init; } = [];

    /// <summary>The first row that fits decides, also when it says that there is no transition.</summary>
    public SceneTransition? GetTransition(string from, string to) =>
        Transitions.FirstOrDefault(row => row.Matches(from, to)) is { } found ? found.Transition : FallbackTransition;
}
