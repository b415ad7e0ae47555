namespace Pawnhollow.Family;

/// <summary>
/// Prepares the account and the profiles while the launch scene is shown. No error keeps a child from playing. After a time limit the game
/// begins, and the rest continues in the background or at the next launch.
/// </summary>
public sealed class LaunchController(LaunchSteps steps, LaunchQuestions questions, RemoteContent remote, LaunchLink link,
    IProfileManager children, Players players, StartReport report, Game game, RoutineScope routineScope, LaunchSettings settings)
{
    /// <summary>Raised when a step begins.</summary>
    public event Action<LaunchState>? StateChanged;

    public LaunchState State
    {
        get;
        private set
        {
            field = value;
            game.Log.Info($"Launch step: {value}");
            StateChanged.Raise(value);
        }
    }

    /// <summary>Whether this computer has no profiles: at the first launch, and after a logout that has left none here.</summary>
    public bool IsFirstTime => children.Count == 0;

    /// <summary>Runs the launch steps. Completes when the game can begin.</summary>
    public async Task Launch()
    {
        State = LaunchState.Initialize;
        report.Open();
        questions.Begin();
        var (start, work, content) = (game.Clock.RealTime, routineScope.Run(() => steps.Run(state => State = state)), routineScope.Run(() => remote.Load()));
        try
        {
            await Until(() => !work.IsRunning && !content.IsRunning
                || !questions.IsAsking && game.Clock.RealTime - start - questions.Time > settings.Timeout);
        }
        finally
        {
            questions.End();
        }
        if (work.IsRunning) game.Log.Info($"The game begins. The launch step {State} continues in the background.");
        if (content.IsRunning) game.Log.Info("The game begins. Remote content continues to load in the background.");
        // The profile that a link names is known without any server.
        if (link.FindProfile(children) is { } linkedProfile)
        {
            children.Current = linkedProfile;
            players.Confirm();
        }
        // Don't count a launch without profiles, because the family has not played yet.
        if (!IsFirstTime) report.Count();
    }
}
