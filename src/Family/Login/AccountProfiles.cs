namespace Pawnhollow.Family;

/// <summary>Fetches the profiles of the signed-in account.</summary>
public sealed class AccountProfiles(ISyncProfileManager sync, FamilyLoginAccessController login, Log log, IAnalytics analytics)
{
    /// <summary>
    /// Fetches the profiles with their progress. Throws if the service does not return the list of profiles; a single profile that can't be
    /// synchronised keeps its local save.
    /// </summary>
    /// <returns>
    /// <c>IsOutdated</c>: whether a save is from a newer version of the game, which this one can't read. <c>IsIncomplete</c>: whether some
    /// progress could not be read from the cloud. It is still there, so a later fetch can load it.
    /// </returns>
    public async Task<(bool IsOutdated, bool IsIncomplete)> Fetch()
    {
        var (isOutdated, isIncomplete) = (false, false);
        try
        {
            await sync.Synchronize(catchException: (child, exception) =>
            {
                isOutdated |= SynchronizationException.CauseOf<OutdatedClientSynchronizationException>(exception) is not null;
                isIncomplete |= !ProfileStateSynchronizationException.IsCauseOf(exception);
                log.Info($"{child} could not be synchronised and plays with its local save: {exception.GetBaseException().Message}");
                return true;
            });
            return (isOutdated, isIncomplete);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            analytics.LogEvent("Authenticate SynchronizeProfiles Error", new Dictionary<string, object>
            {
                ["authentication_action"] = login.Method.Action,
                ["exception"] = exception.GetBaseException().GetType().Name,
            });
            throw;
        }
    }
}
