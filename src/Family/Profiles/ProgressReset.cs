namespace Pawnhollow.Family;

/// <summary>Deletes the progress of a child in this game, and nothing else.</summary>
public sealed class ProgressReset(IProfileManager children, ISyncProfileManager sync, ProfileFiles files, Screens screens, RoutineScope routineScope,
    Game game, IAnalytics analytics, LaunchSettings settings)
{
    /// <summary>Text key of the notice for the next adult if a reset was dropped.</summary>
    private const string Dropped = "late-reset";

    private const int NoticeDays = 30;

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
        var status = files.Use(child, file =>
        {
            file.Progress.Reset();
            return file.Progress.Status;
        });
        child.Forget<BegunAs>();
        child.Keep(new LastReset { Day = status.BegunOn, Generation = status.Generation });
        if (children.Contains(child)) children.Update(child);
        _ = routineScope.Run(() => sync.TrySynchronize(child));
    }

    /// <summary>
    /// Tells the next adult if older progress has replaced a reset, because the child has played on elsewhere. After a month, the child may have
    /// begun anew on another device, which does not concern the reset.
    /// </summary>
    public async Task ReportDropped()
    {
        foreach (var child in children.ToArray())
        {
            if (child.Find<LastReset>() is not { } reset) continue;
            await files.WaitFor(child);
            var status = files.Use(child, file => file.Progress.Status);
            if (!children.Contains(child) || status.Generation >= reset.Generation) continue;
            child.Forget<LastReset>();
            children.Update(child);
            if (status.ChangedOn - reset.Day <= NoticeDays) screens.Notices.Add(Dropped, NameValidator.Shorten(child.Nickname), child.Account);
        }
    }
}
