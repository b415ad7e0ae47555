namespace Pawnhollow.Family;

/// <summary>Reports each profile's play time to the account when the app is suspended or closed.</summary>
public sealed class GameTimeTracker(Game game, IApplicationEventManager events, IFamilyRecords records, FamilyLoginAccessController login,
    AppInfo app, RoutineScope routineScope, IAnalytics analytics)
    : IStartable, IDisposable, IApplicationSleepHandler, IApplicationResumeHandler
{
    /// <summary>Play time of each profile since the app was last suspended.</summary>
    private readonly Dictionary<IProfile, Turn> turns = [];

    /// <summary>Active profile and when it started; null while there is none or the app is suspended.</summary>
    private (IProfile Child, double Start)? playing;

    /// <summary>When the app was started or resumed, in real seconds; null while it is suspended.</summary>
    private double? startTime;

    private Routine? posting;

    public void Start()
    {
        startTime = game.Clock.RealTime;
        events.Add(this);
        game.Scenes.SceneLoaded += Begin;
        game.Scenes.SceneUnloaded += End;
        game.Quitting += () =>
        {
            OnApplicationSleep();
            if (posting is { IsRunning: true }) game.FinishBeforeExit(posting);
        };
    }

    public void Dispose()
    {
        game.Scenes.SceneLoaded -= Begin;
        game.Scenes.SceneUnloaded -= End;
    }

    public void OnApplicationResume(TimeSpan inactivity)
    {
        startTime = game.Clock.RealTime;
        if (game.Scenes.Find(nameof(ProfileContext)) is { } context) Begin(context);
    }

    public void OnApplicationSleep()
    {
        if (startTime is not { } start) return;
        startTime = null;
        Stop();
        var finished = turns.ToArray();
        turns.Clear();
        posting = routineScope.Run(() => All([.. finished.Select(one => Post(one.Key, one.Value))]));
        analytics.LogEvent("Session", new Dictionary<string, object> { ["sessionSeconds"] = (int)(game.Clock.RealTime - start) });
    }

    private void Begin(Scene scene)
    {
        if (scene.Name == nameof(ProfileContext)) playing = (scene.Services.Get<IProfile>(), game.Clock.RealTime);
    }

    private void End(Scene scene)
    {
        if (scene.Name == nameof(ProfileContext)) Stop();
    }

    private void Stop()
    {
        if (playing is not var (child, start)) return;
        playing = null;
        turns[child] = new Turn((turns.GetValueOrDefault(child)?.Seconds ?? 0) + game.Clock.RealTime - start, game.Calendar.UnixMilliseconds);
    }

    /// <summary>Uploads the play time of a profile, unless the profile does not belong to the signed-in account.</summary>
    private async Task Post(IProfile child, Turn turn)
    {
        if (!child.IsConfirmed || child.Account != login.CurrentUserId) return;
        await records.PostLearningPath(child.IdInAccount, app.BundleId ?? "", new LearningPathPayload
        {
            LastPlayTime = turn.End,
            LastPlayDuration = (int)turn.Seconds * 1000,
        });
    }

    private sealed record Turn(double Seconds, long End);
}
