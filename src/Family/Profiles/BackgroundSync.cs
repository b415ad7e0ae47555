namespace Pawnhollow.Family;

/// <summary>Brings children in line with their account whenever that works. What can't be done now is done the next time.</summary>
public sealed class BackgroundSync(ISyncProfileManager sync, Log log)
{
    /// <summary>Sends what was changed about a child.</summary>
    public Task Send(IProfile child) => Try(child, () => sync.SynchronizedUpdate(child));

    /// <summary>Sends and fetches what a child has found.</summary>
    public Task Synchronize(IProfile child, CancellationToken token = default) => Try(child, () => sync.Synchronize(child, token));

    /// <summary>Looks who was added, changed or deleted elsewhere, and what all have found.</summary>
    public Task SynchronizeAll() => Try(null, () => sync.Synchronize(catchException: (_, _) => true));

    /// <summary>A later request for the same child goes first.</summary>
    private async Task Try(IProfile? child, Func<Task> work)
    {
        try
        {
            await work();
        }
        catch (Exception exception) when (exception is ServiceException or OperationCanceledException and not RoutineStoppedException)
        {
            log.Info($"{child?.ToString() ?? "The list of children"} is brought in line later: {exception.GetBaseException().Message}");
        }
    }
}
