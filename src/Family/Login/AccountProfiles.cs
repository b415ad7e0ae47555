namespace Pawnhollow.Family;

/// <summary>Brings the children of the account that is signed in to this computer, and those who have played here alone into the account.</summary>
public sealed class AccountProfiles(ISyncProfileManager sync, LocalProfileMigrator alone, FamilyLoginAccessController login, Log log, IAnalytics analytics)
{
    /// <summary>Whether a child has something from a newer game, which this one can't read. It plays with what is here.</summary>
    public bool IsOutdated { get; private set; }

    /// <summary>Whether the cloud has not told what a child has found elsewhere. That is still there.</summary>
    public bool IsIncomplete { get; private set; }

    /// <summary>Fails when no service tells who they are. A child who can't be brought in line plays with what is here.</summary>
    public async Task Fetch()
    {
        IsOutdated = IsIncomplete = false;
        try
        {
            await sync.Synchronize(catchException: (child, exception) =>
            {
                IsOutdated |= SynchronizationException.CauseOf<OutdatedClientSynchronizationException>(exception) is not null;
                IsIncomplete |= !ProfileStateSynchronizationException.IsCauseOf(exception);
                log.Info($"{child} plays with what is here: {exception.GetBaseException().Message}");
                return true;
            });
            await alone.MigrateAll();
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            analytics.LogEvent("Authenticate SynchronizeProfiles Error", new Dictionary<string, object>
            {
                ["authentication_action"] = login.Way.Action,
                ["exception"] = exception.GetBaseException().GetType().Name,
            });
            throw;
        }
    }
}
