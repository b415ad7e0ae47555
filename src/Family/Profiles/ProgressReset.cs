namespace Pawnhollow.Family;

/// <summary>Takes away all that a child has found in this game, and nothing else.</summary>
public sealed class ProgressReset(
    BackgroundSync sync, ProfileFiles files, RoutineScope routineScope, Game game, IAnalytics analytics, LaunchSettings settings)
{
    /// <summary>
    /// What the child has reached elsewhere is fetched before, so that none of it comes back later. A parent who closes the window meanwhile has not
    /// changed his mind.
    /// </summary>
    public async Task Make(IProfile child, CancellationToken token)
    {
        analytics.LogEvent("Click Reset Progression", new Dictionary<string, object> { ["app"] = Tracking.AppName });
        using var end = CancellationTokenSource.CreateLinkedTokenSource(token);
        var work = routineScope.Run(() => sync.Synchronize(child, end.Token));
        await Until(() => !work.IsRunning || game.IsEnding, settings.Timeout, token);
        end.Cancel();
        if (!game.IsEnding) await work.Completed();
        files.Use(child, file => file.Progress.Reset());
        _ = routineScope.Run(() => sync.Synchronize(child));
    }
}
