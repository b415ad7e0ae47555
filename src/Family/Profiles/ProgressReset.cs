namespace Pawnhollow.Family;

/// <summary>Deletes the progress of a child in this game, and nothing else.</summary>
public sealed class ProgressReset(IProfileManager children, ISyncProfileManager sync, ProfileFiles files, Screens screens, RoutineScope routineScope,
    Game game, IAnalytics analytics, LaunchSettings settings)
{
    /// <summary>Text key of the notice for the next adult if a reset was dropped.</summary>
    private const string Dropped = "late-reset";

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
        // The account may have the same child from another computer, whose progress the parent has not seen.
        var isEverywhere = child.Find<UnansweredRequest>() is null;
        var generation = files.Use(child, file =>
        {
            file.Progress.Reset(isEverywhere);
            return file.Progress.Status.Generation;
        });
        child.Keep(new ProgressResetTime { At = game.Calendar.UtcNow.Ticks, Generation = generation });
        if (children.Contains(child)) children.Update(child);
        _ = routineScope.Run(() => sync.TrySynchronize(child));
    }

    /// <summary>Tells the next adult about resets that were dropped, because the child had played on elsewhere for days before they were sent.</summary>
    public async Task ReportDropped()
    {
        foreach (var child in children.ToArray())
        {
            if (child.Find<ProgressResetTime>() is not { } reset) continue;
            await files.WaitFor(child);
            if (!children.Contains(child) || files.Use(child, file => file.Progress.Status.Generation) >= reset.Generation) continue;
            child.Forget<ProgressResetTime>();
            children.Update(child);
            screens.Notices.Add(Dropped, NameValidator.Shorten(child.Nickname), child.Account);
        }
    }
}
