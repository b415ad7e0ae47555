namespace Pawnhollow.Family;

/// <summary>Tells how long a child has played, each time the game is put away or closed.</summary>
public sealed class GameTimeTracker(Game game, IApplicationEventManager events, IFamilyRecords records, FamilyLoginAccessController login,
    IProfileManager children, AppInfo app, Routines routines, IAnalytics? analytics = null)
    : IStarted, IApplicationSleepHandler, IApplicationResumeHandler
{
    /// <summary>Since then the game is in front; none while it is put away.</summary>
    private double? startTime;

    private Routine? posting;

    public void Started()
    {
        startTime = game.Clock.RealTime;
        events.Add(this);
        game.Quitting += () =>
        {
            OnApplicationSleep();
            if (posting is { IsRunning: true }) game.Finish(posting);
        };
    }

    public void OnApplicationResume(TimeSpan inactivity) => startTime = game.Clock.RealTime;

    public void OnApplicationSleep()
    {
        if (startTime is not { } start) return;
        startTime = null;
        var seconds = (int)(game.Clock.RealTime - start);
        posting = routines.Run(() => PostGameTime(seconds));
        analytics?.LogEvent("Session", new Dictionary<string, object> { ["sessionSeconds"] = seconds });
    }

    /// <summary>Only of children whom the account knows.</summary>
    private async Task PostGameTime(int seconds)
    {
        if (children.Current is not { Account.Length: > 0 } child || child.Account != login.CurrentUserId) return;
        await records.PostLearningPath(child.Id, app.BundleId ?? "", new LearningPathPayload
        {
            LastPlayTime = game.Calendar.UnixMilliseconds,
            LastPlayDuration = seconds * 1000,
        });
    }
}
