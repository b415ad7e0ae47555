namespace Pawnhollow.Family;

/// <summary>
/// Fetches the profiles of the signed-in account, then moves local profiles into the account and renames duplicates.
/// </summary>
public sealed class AccountProfiles(ISyncProfileManager sync, LocalProfileMigrator migrator, DuplicateProfileRenamer duplicates,
    FamilyLoginAccessController login, Log log, IAnalytics analytics)
{
    /// <summary>
    /// Whether the last fetch found a save from a newer game version, which this one can't read. That child plays with its local save.
    /// </summary>
    public bool IsOutdated { get; private set; }

    /// <summary>
    /// Whether the last fetch could not read all progress from the cloud. The cloud still has it, and a later fetch can load it.
    /// </summary>
    public bool IsIncomplete { get; private set; }

    /// <summary>
    /// Fetches the profiles with their progress, then moves local ones into the account. Throws if the service does not return the list of
    /// profiles; a single profile that can't be synchronised keeps its local save.
    /// </summary>
    public async Task Fetch()
    {
        IsOutdated = IsIncomplete = false;
        try
        {
            await sync.Synchronize(catchException: (child, exception) =>
            {
                IsOutdated |= SynchronizationException.CauseOf<OutdatedClientSynchronizationException>(exception) is not null;
                IsIncomplete |= !ProfileStateSynchronizationException.IsCauseOf(exception);
                log.Info($"{child} could not be synchronised and plays with its local save: {exception.GetBaseException().Message}");
                return true;
            });
            await migrator.MigrateAll();
            await duplicates.RenameAll();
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
