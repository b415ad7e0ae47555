namespace Pawnhollow.Family;

/// <summary>Counts the starts, and tells those who make the game when it was opened, begun and closed.</summary>
public sealed class StartReport(Game game, LoginStore store, AppInfo app, IAnalytics analytics)
{
    private bool hasOpened;
    private bool hasStarted;

    /// <summary>Tells that the program has begun. Later calls tell nothing.</summary>
    public void Open()
    {
        if (hasOpened) return;
        hasOpened = true;
        Tell("Open App");
        game.Quitting += () => Tell("Close App");
    }

    /// <summary>Counts a start that is over, when the family can do something.</summary>
    public void Count()
    {
        store.Data.StartCount++;
        store.Save();
    }

    /// <summary>Called when a child goes into the game.</summary>
    public void Begin()
    {
        analytics.SetUserProperty("is_stub_user", store.Data.IsStubUser);
        if (hasStarted) return;
        hasStarted = true;
        analytics.LogEvent("Start Game", new Dictionary<string, object> { ["session_count"] = store.Data.StartCount });
    }

    private void Tell(string what) => analytics.LogEvent(what, new Dictionary<string, object>
    {
        ["app_name"] = Tracking.AppName,
        ["app_version"] = app.Version ?? "",
        ["session_count"] = store.Data.StartCount,
    });
}
