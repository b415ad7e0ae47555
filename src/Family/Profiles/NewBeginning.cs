namespace Pawnhollow.Family;

/// <summary>Takes away all that a child has found in this game, and nothing else.</summary>
public sealed class NewBeginning(
    ChildErrands errands, ProfileFiles files, Routines routines, Clock clock, IAnalytics analytics, LaunchSettings? settings = null)
{
    private readonly double patience = (settings ?? new LaunchSettings()).Patience;

    /// <summary>What the child has reached elsewhere is fetched before, so that none of it comes back later.</summary>
    public async Task Make(IProfile child, CancellationToken token)
    {
        analytics.LogEvent("Click Reset Progression", new Dictionary<string, object> { ["app"] = Tracking.AppName });
        using (var end = CancellationTokenSource.CreateLinkedTokenSource(token))
        {
            var start = clock.RealTime;
            var work = routines.Run(() => errands.Synchronize(child, end.Token));
            await Until(() => !work.IsRunning || clock.RealTime - start > patience, token);
            end.Cancel();
            await work.EvenIfStopped();
        }
        files.Use(child, file => file.Progress.Reset());
        _ = routines.Run(() => errands.Synchronize(child));
    }
}
