namespace Pawnhollow.School;

/// <summary>When the login is refreshed, and the delays. All times are in seconds.</summary>
public sealed record LoginRefreshControllerSettings
{
    /// <summary>Whether the controller writes to the log.</summary>
    public bool DebugLog { get; init; } = true;

    /// <summary>Whether each refresh is refused, to test the logout.</summary>
    public bool SimulateExpired { get; init; }

    /// <summary>Duration of a simulated refresh.</summary>
    public double SimulateExpiredDelay { get; init; } = 2;

    /// <summary>Minimum time in the background after which an expired login is refreshed when the game resumes.</summary>
    public int OnResumeIntervalSeconds { get; init; } = 10;

    /// <summary>Scenes that refresh an expired login when they are loaded.</summary>
    public IReadOnlyList<string> RefreshLoginScenes { get; init; } = [nameof(MainMenu)];

    /// <summary>How long a scene that refreshes the login stays visible before a user whose login was refused is signed out.</summary>
    public double RefreshLoginSceneLogoutDelay { get; init; } = 2;
}
