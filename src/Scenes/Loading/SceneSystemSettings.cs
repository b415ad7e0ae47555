namespace Pawnhollow.Scenes;

public sealed record SceneSystemSettings
{
    /// <summary>Where a child goes when a scene broke after the one before it had made room.</summary>
    public string? FallbackScene { get; init; }

    /// <summary>The history stays shorter than this.</summary>
    public int HistoryCapacity { get; init; } = 10;

    public bool TransitionsEnabled { get; init; }

    public SceneTransitionSettings Transitions { get; init; } = new();
}
