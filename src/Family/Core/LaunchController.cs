namespace Pawnhollow.Family;

/// <summary>
/// Gets account and children ready while the bud opens. Nothing that fails keeps a child from playing, and the family does not wait for long: what is
/// missing then goes on behind the game, or comes at the next start.
/// </summary>
public sealed class LaunchController(LaunchSteps steps, LaunchLogin login, LaunchQuestions questions, RemoteContent remote, LaunchLink link,
    IProfileManager children, StartReport report, Game game, RoutineScope routineScope, LaunchSettings settings)
{
    /// <summary>Another step has begun.</summary>
    public event Action<LaunchState>? StateChanged;

    public LaunchState State
    {
        get;
        private set
        {
            field = value;
            game.Log.Info($"RunState -> {value}");
            StateChanged.Raise(value);
        }
    }

    /// <summary>Whether no child has ever played here.</summary>
    public bool IsFirstTime => children.Count == 0;

    /// <summary>Ends when the game can begin.</summary>
    public async Task Launch()
    {
        State = LaunchState.Initialize;
        report.Open();
        questions.Begin();
        var (start, work, content) = (game.Clock.RealTime, routineScope.Run(() => steps.Run(state => State = state)), routineScope.Run(() => remote.Load()));
        try
        {
            await Until(() => !work.IsRunning && !content.IsRunning
                || !questions.IsAsking && !login.IsChanging && game.Clock.RealTime - start - questions.Time > settings.Timeout);
        }
        finally
        {
            questions.End();
        }
        if (work.IsRunning) game.Log.Info($"The game begins, and {State} goes on behind it.");
        if (content.IsRunning) game.Log.Info("The game begins, and what comes from outside goes on behind it.");
        // A child who was sent here by name is known without any server.
        if (link.ProfileId is { } id && children.Get(id) is { } wanted) children.Current = wanted;
        // A family without a child is only about to begin.
        if (!IsFirstTime) report.Count();
    }
}
