namespace Pawnhollow.Family;

/// <summary>Fetches the profiles of the signed-in account, then adds local profiles to the account and renames duplicates.</summary>
public sealed class AccountProfiles(ISyncProfileManager sync, DefaultProfiles defaultProfiles, LocalProfileUploader uploader,
    DuplicateProfileRenamer duplicates, ProgressReset reset, FamilyLoginAccessController login, Log log, IAnalytics analytics)
{
    /// <summary>
    /// Fetches the profiles with their progress, then adds local ones to the account. Throws if the service does not return the list of
    /// profiles; a single profile that can't be synchronised keeps its local save.
    /// </summary>
    /// <returns>
    /// <c>IsOutdated</c>: whether a save is from a newer version of the game, which this one can't read. <c>IsIncomplete</c>: whether some
    /// progress could not be read from the cloud. It is still there, so a later fetch can load it.
    /// </returns>
    public async Task<(bool IsOutdated, bool IsIncomplete)> Fetch()
    {
        var (account, isOutdated, isIncomplete) = (login.CurrentUserId, false, false);
        try
        {
            // During an upload, the list may contain a profile that is about to be deleted again. So new ones are added only afterwards.
            var isUploading = sync.IsUploading;
            await Synchronize();
            if (login.CurrentUserId != account) throw new OperationCanceledException("Another account has signed in, and fetches its own profiles.");
            await reset.ReportDropped();
            await AddLocalProfiles();
            if (isUploading) await Synchronize();
            await duplicates.RenameAll();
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

        Task Synchronize() => sync.Synchronize(catchException: (child, exception) =>
        {
            isOutdated |= SynchronizationException.CauseOf<OutdatedClientSynchronizationException>(exception) is not null;
            isIncomplete |= !ProfileStateSynchronizationException.IsCauseOf(exception);
            log.Info($"{child} could not be synchronised and plays with its local save: {exception.GetBaseException().Message}");
            return true;
        });
    }

    /// <summary>Adds local profiles to the account. Placeholders that were never played are deleted.</summary>
    public Task AddLocalProfiles() => uploader.UploadAll(defaultProfiles.RemoveIfUnused);
}
