namespace Pawnhollow.Family;

/// <summary>Counts the launches, and tells analytics when the game is opened, started and closed.</summary>
public sealed class StartReport(Game game, LoginStore store, AppInfo app, IAnalytics analytics)
{
    private bool hasOpened;
    private bool hasStarted;

    /// <summary>Raised whenever a child starts to play or goes to the title of the game.</summary>
    public event Action? GoingToGame;

    /// <summary>Reports that the program has been opened. Later calls do nothing.</summary>
    public void Open()
    {
        if (hasOpened) return;
        hasOpened = true;
        LogEvent("Open App");
        game.Quitting += () => LogEvent("Close App");
    }

    /// <summary>Counts a launch that has completed.</summary>
    public void Count()
    {
        store.Data.StartCount++;
        store.Save();
    }

    /// <summary>Called whenever a child starts to play or goes to the title of the game. Only the first call is reported.</summary>
    public void Begin()
    {
        analytics.SetUserProperty("is_stub_user", store.Data.IsStubUser);
        GoingToGame.Raise();
        if (hasStarted) return;
        hasStarted = true;
        analytics.LogEvent("Start Game", new Dictionary<string, object> { ["session_count"] = store.Data.StartCount });
    }

    private void LogEvent(string eventName) => analytics.LogEvent(eventName, new Dictionary<string, object>
    {
        ["app_name"] = Tracking.AppName,
        ["app_version"] = app.Version ?? "",
        ["session_count"] = store.Data.StartCount,
    });
}
