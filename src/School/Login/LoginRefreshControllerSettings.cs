namespace Pawnhollow.School;

/// <summary>When the game looks after a login, and how long it waits. All times are in seconds.</summary>
public sealed record LoginRefreshControllerSettings
{
    /// <summary>Whether each look finds that the login has been refused, to try what happens then.</summary>
    public bool SimulateExpired { get; init; }

    /// <summary>How long such a refusal takes.</summary>
    public double SimulateExpiredDelay { get; init; } = 2;

    /// <summary>For how long the game must have been put away.</summary>
    public int OnResumeIntervalSeconds { get; init; } = 10;

    /// <summary>The scenes with which it looks, too.</summary>
    public IReadOnlyList<string> RefreshLoginScenes { get; init; } = [];

    /// <summary>So long one sees such a scene before the user is signed out.</summary>
    public double RefreshLoginSceneLogoutDelay { get; init; } = 2;
}
