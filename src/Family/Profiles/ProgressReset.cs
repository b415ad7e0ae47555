namespace Pawnhollow.Family;

/// <summary>Deletes the progress of a child in this game, and nothing else.</summary>
public sealed class ProgressReset(IProfileManager children, ISyncProfileManager sync, ProfileFiles files, RoutineScope routineScope,
    Game game, IAnalytics analytics, LaunchSettings settings)
{
    /// <summary>
    /// Resets the progress. First fetches that of other devices, because a later sync would bring it back. If the parent closes the window
    /// meanwhile, the reset still happens.
    /// </summary>
    public async Task Reset(IProfile child, CancellationToken token)
    {
        analytics.LogEvent("Click Reset Progression", new Dictionary<string, object> { ["app"] = Tracking.AppName });
        using var cancellation = CancellationTokenSource.CreateLinkedTokenSource(token);
        var work = routineScope.Run(() => sync.TrySynchronize(child, cancellation.Token));
        await Until(() => !work.IsRunning || game.IsEnding, settings.Timeout, token);
        cancellation.Cancel();
        if (!game.IsEnding) await work.Completed();
        files.Use(child, file => file.Progress.Reset());
        if (children.Contains(child)) children.Update(child);
        _ = routineScope.Run(() => sync.TrySynchronize(child));
    }
}
