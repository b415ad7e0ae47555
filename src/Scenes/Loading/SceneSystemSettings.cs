namespace Pawnhollow.Scenes;

public sealed record SceneSystemSettings
{
    /// <summary>The scene to load if a load fails and no other scene is left.</summary>
    public string? FallbackScene { get; init; }

    /// <summary><see cref="SceneSystem.History"/> holds fewer entries than this.</summary>
    public int HistoryCapacity { get; init; } = 10;

    public bool TransitionsEnabled { get; init; }

    public SceneTransitionSettings Transitions { get; init; } = new();
}
