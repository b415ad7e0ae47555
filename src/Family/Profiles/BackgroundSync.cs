namespace Pawnhollow.Family;

/// <summary>
/// Synchronises profiles in the background. Logs a service error instead of throwing it, because the next sync tries again.
/// </summary>
public sealed class BackgroundSync(ISyncProfileManager sync, Log log)
{
    /// <summary>Sends the local changes of a profile.</summary>
    public Task Send(IProfile child) => Try(child, () => sync.SynchronizedUpdate(child));

    /// <summary>Exchanges the progress of a profile with the cloud.</summary>
    public Task Synchronize(IProfile child, CancellationToken token = default) => Try(child, () => sync.Synchronize(child, token));

    /// <summary>Fetches which profiles were added, changed or deleted elsewhere, and exchanges the progress of all.</summary>
    public Task SynchronizeAll() => Try(null, () => sync.Synchronize(catchException: (_, _) => true));

    /// <summary>
    /// Runs a sync and logs its error. Also catches a cancellation, because a later request for the same profile cancels the earlier one.
    /// </summary>
    private async Task Try(IProfile? child, Func<Task> work)
    {
        try
        {
            await work();
        }
        catch (Exception exception) when (exception is ServiceException or OperationCanceledException and not RoutineStoppedException)
        {
            log.Info($"Could not synchronise {child?.ToString() ?? "the list of profiles"}. The next sync tries again: {exception.GetBaseException().Message}");
        }
    }
}
