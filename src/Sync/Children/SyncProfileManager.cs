using Pawnhollow.Backend;
using Pawnhollow.Framework;

namespace Pawnhollow.Sync;

/// <inheritdoc cref="ISyncProfileManager"/>
public sealed class SyncProfileManager(IProfileManager profiles, IProfileService service, ProfileSynchronizerManager synchronizers,
    ProfileArchive archive, Func<IProfile, IProfileStateManager> createStateManager,
    DataStorageManager storages, Screens screens, Log log)
    : ISyncProfileManager
{
    /// <summary>Text key of the notice for the next adult if a profile was not deleted.</summary>
    private const string NotDeleted = "late-delete";

    /// <summary>Text key of the notice for the next adult if a profile that was deleted on another device stays, because it has unsent progress.</summary>
    private const string Kept = "kept-child";

    /// <summary>The profile whose game is loading, if any.</summary>
    private IProfile? starting;

    public event Action<IProfile>? Deleted;

    public async Task<AccountList> FetchList(CancellationToken token = default)
    {
        var (account, own) = (service.Account, profiles.Where(IsInAccount).ToArray());
        var listed = await service.GetProfiles(token);
        // The list says nothing about the profiles of another account.
        ThrowIfAccountChanged(account);
        foreach (var profile in account.Length > 0 ? listed : []) profile.AssignTo(account, profile.Id, service.IsAnonymous);
        return new AccountList(account, listed, own);
    }

    public async Task<IReadOnlyList<IProfile>> Synchronize(
        AccountList list, CancellationToken token = default, Func<IProfile, Exception, bool>? catchException = null)
    {
        ThrowIfAccountChanged(list.Account);
        var own = await ApplyList(list);
        var results = await own.Select(profile => Synchronize(profile, token)).WhenAllOrException();
        foreach (var (profile, result) in own.Zip(results))
        {
            result.Match(_ => { }, failure =>
            {
                if (catchException?.Invoke(profile, failure) != true) throw Wrap(profile, failure);
            });
        }
        return own;
    }

    public async Task<IProfile> Synchronize(IProfile profile, CancellationToken token = default)
    {
        var (state, fault) = await profiles.UpdateAfter(profile, () => SynchronizeOrRetry(profile, token));
        return state == SynchronizationState.Synchronized
            ? profile
            : throw new ProfileSynchronizationException(profile, fault ?? new SynchronizationException(state));
    }

    public async Task<IProfile> SynchronizedCreate(IProfile profile, CancellationToken token = default)
    {
        var account = service.Account;
        var created = await service.Create(profile.Nickname, token);
        ThrowIfAccountChanged(account);
        profile.AssignTo(account, created.Id, service.IsAnonymous);
        if (profiles.Contains(profile)) profiles.Update(profile);
        return profile;
    }

    public async Task<IProfile> SynchronizedDelete(IProfile profile, PendingOperation? pendingOperation = null)
    {
        if (!profiles.Contains(profile)) throw new ArgumentException($"Profile {profile} is unknown", nameof(profile));
        if (IsForeign(profile)) throw new LoginAccessException($"{profile} belongs to an account that is not signed in, so it can't be deleted there.");
        var account = service.Account;
        pendingOperation?.Commit(NotDeleted, NameValidator.Shorten(profile.Nickname));
        await service.Delete(new Profile(profile.IdInAccount, ""));
        // Another account does not know the profile, so its answer "deleted" means nothing.
        if (service.Account != account) throw new LoginAccessException($"Another account has signed in, so it is not known whether {profile} was deleted.");
        await DeleteHere(profile);
        return profile;
    }

    public async Task DeleteHere(IProfile profile)
    {
        using (var states = createStateManager(profile)) await states.SetState(null);
        archive.Forget(profile);
        if (profiles.Contains(profile)) profiles.Remove(profile);
        // After a power loss, the list would still show the profile, but without its save.
        storages.PersistChanges();
        Deleted.Raise(profile);
    }

    public async Task<IProfile> SynchronizedAdd(IProfile profile, CancellationToken token = default)
    {
        var account = service.Account;
        try
        {
            await Synchronize(profile, token);
            ThrowIfAccountChanged(account);
            if (profiles.Contains(profile)) return profile;
            profile.AssignTo(account);
            profiles.Add(profile);
            return profile;
        }
        finally
        {
            // Forget this object only: another attempt to add the same profile may be running, with an object of its own.
            if (!profiles.Contains(profile)) synchronizers.Forget(profile);
        }
    }

    public async Task SynchronizedRemove(IEnumerable<IProfile> leaving, CancellationToken token = default, bool toleratesRefusal = false)
    {
        var account = service.Account;
        var all = leaving.Select(profile => (Profile: profile, States: createStateManager(profile), Account: profile.Find<ProfileAccount>())).ToArray();
        try
        {
            var own = all.Where(entry => !IsForeign(entry.Profile)).ToArray();
            // An adult has asked for a new attempt. A synchroniser that pauses after an error would fail again without a request, so replace it.
            foreach (var (profile, _, _) in own)
            {
                if (synchronizers.GetOrCreate(profile) is { State: SynchronizationState.Faulted, IsSynchronizing: false }) synchronizers.Remove(profile);
            }
            // Begins to watch for new progress. If there is any, SetState throws instead of deleting it.
            await All(own.Select(entry => entry.States.GetState()).ToArray());
            var results = await own.Select(entry => Synchronize(entry.Profile, token)).WhenAllOrException();
            token.ThrowIfCancellationRequested();
            if (service.Account != account)
                throw new LoginAccessException("The login has ended, so it is not known whether the cloud has everything.");
            foreach (var (entry, result) in own.Zip(results))
            {
                result.Match(_ => { }, failure =>
                {
                    // The cloud has a better save, which stays there.
                    if (ProfileStateSynchronizationException.IsCauseOf(failure)) return;
                    if (!toleratesRefusal || ServiceFaults.Of(failure) is not (ServiceFault.Refused or ServiceFault.OutdatedGame))
                        throw Wrap(entry.Profile, failure);
                });
            }
            foreach (var (profile, _, before) in own) ThrowIfMoved(profile, before);
            // Nothing below waits, so all profiles leave in the same frame.
            foreach (var (profile, states, _) in all) await Remove(profile, states);
            // After a power loss, the list would still show the profiles, but without their saves.
            storages.PersistChanges();
        }
        finally
        {
            foreach (var (_, states, _) in all) states.Dispose();
        }
    }

    public async Task<IProfile> SynchronizedUpdate(IProfile profile, CancellationToken token = default)
    {
        // The synchroniser records the time of the change, but may not exist yet.
        if (profiles.Contains(profile)) synchronizers.GetOrCreate(profile);
        profile.InternalUpdate();
        // Store the change here first, whether the upload succeeds or not.
        if (profiles.Contains(profile)) profiles.Update(profile);
        return await Synchronize(profile, token);
    }

    public Task TrySynchronize(IProfile profile, CancellationToken token = default) => Try(profile, () => Synchronize(profile, token));

    public Task TryUpdate(IProfile profile) => Try(profile, () => SynchronizedUpdate(profile));

    public async Task KeepDuring(IProfile? profile, Func<Task> load)
    {
        starting = profile;
        try
        {
            await load();
        }
        finally
        {
            starting = null;
        }
    }

    public async Task<bool> HasProgress(IProfile profile)
    {
        using var states = createStateManager(profile);
        if (await states.GetState() is not null) return true;
        try
        {
            // The child may have begun to play while the file was read.
            states.ThrowIfInUse();
            return profile.Equals(starting);
        }
        catch (ProfileStateSynchronizationException)
        {
            return true;
        }
    }

    public async Task<bool> HasUnsentProgress(IProfile profile)
    {
        using var states = createStateManager(profile);
        return !await states.IsFullyUploaded(ignoresTime: true) || profile.Equals(starting);
    }

    /// <summary>
    /// Runs a sync and logs its error. Also catches a cancellation: another account may have signed in, or the profile may have left the list.
    /// </summary>
    private async Task Try(IProfile profile, Func<Task> work)
    {
        try
        {
            await work();
        }
        catch (Exception exception) when (exception is ServiceException or OperationCanceledException and not RoutineStoppedException)
        {
            // The synchroniser has logged its own fault.
            if (exception is ProfileSynchronizationException) return;
            log.Info($"Could not synchronise {profile}. The next sync tries again: {exception.GetBaseException().Message}");
        }
    }

    /// <summary>
    /// Synchronises a profile. If a request of another caller replaces this one, waits for that and tries again: it may be cancelled before
    /// it has done anything.
    /// </summary>
    private async Task<(SynchronizationState State, SynchronizationException? Fault)> SynchronizeOrRetry(
        IProfile profile, CancellationToken token)
    {
        while (true)
        {
            var synchronizer = synchronizers.GetOrCreate(profile);
            try
            {
                return (await synchronizer.Synchronize(token), synchronizer.Fault);
            }
            catch (OperationCanceledException) when (!token.IsCancellationRequested)
            {
                await Until(() => !synchronizer.IsSynchronizing, token);
                if (!profiles.Contains(profile)) throw;
            }
        }
    }

    /// <summary>Archives, deletes and adds profiles to match the list of the account, and returns those that both have.</summary>
    private async Task<IProfile[]> ApplyList(AccountList list)
    {
        var (account, before, named) = (list.Account, list.Before, ToLocal(list.Profiles));
        // An empty list removes nobody: the server may have lost all profiles for a moment.
        var missing = list.WasEmpty ? [] : before.Where(profile => IsInAccount(profile) && named.IsKnownToLack(profile)).ToArray();
        foreach (var profile in missing) await RemoveMissing(profile, account);
        foreach (var profile in archive.All.FindAll(profile => profile.Account == account && named.IsKnownToLack(profile) && archive.IsExpired(profile)))
            await DeleteHere(profile);
        // The list may still name profiles that were deleted or left this device during the request. Don't add them again.
        var added = ToLocal(list.Profiles)
            .Where(profile => !profiles.Contains(profile) && !before.Any(known => known.IdInAccount == profile.IdInAccount)).ToArray();
        profiles.MakeRoomFor(profiles.Count + added.Length);
        foreach (var profile in added) profiles.Add(profile);
        return [.. profiles.Where(profile => IsInAccount(profile) && !missing.Contains(profile))];
    }

    private static bool IsSafe(ISynchronizer synchronizer) => synchronizer.State == SynchronizationState.Synchronized
        || synchronizer.Fault is { IsAllSent: true } fault && ServiceFaults.Of(fault) == ServiceFault.Refused;

    /// <summary>Deletes the local files of a profile if the cloud has everything; otherwise archives it.</summary>
    private async Task Remove(IProfile profile, IProfileStateManager states)
    {
        try
        {
            // Without a cloud, the synchroniser always succeeds, though the files exist only here.
            if (!IsForeign(profile) && synchronizers.IsInCloud(profile) && IsSafe(synchronizers.GetOrCreate(profile)))
            {
                await states.SetState(null);
                profiles.Remove(profile);
                return;
            }
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            log.Info($"The files of {profile} could not be deleted and stay on this device: {exception.GetBaseException().Message}");
        }
        if (profiles.Contains(profile)) archive.Archive(profile);
    }

    private static ProfileSynchronizationException Wrap(IProfile profile, Exception failure) => failure switch
    {
        ProfileSynchronizationException known => known,
        SynchronizationException fault => new ProfileSynchronizationException(profile, fault),
        _ => new ProfileSynchronizationException(profile, new SynchronizationException(SynchronizationState.Faulted, failure)),
    };

    private bool IsOfAccount(IProfile profile) => profile.Account == service.Account;

    /// <summary>Whether the signed-in account has the profile. Without accounts, the ids on this device are those of the server.</summary>
    private bool IsInAccount(IProfile profile) => IsOfAccount(profile) && (profile.IsConfirmed || profile.Account.Length == 0);

    /// <summary>Whether the profile belongs to an account that is not signed in. False for a local profile.</summary>
    private bool IsForeign(IProfile profile) => profile.Account.Length > 0 && !IsOfAccount(profile);

    /// <summary>
    /// Throws if another account has signed in since the request: the result must not affect the profiles of that account.
    /// </summary>
    private void ThrowIfAccountChanged(string account)
    {
        if (service.Account != account) throw new OperationCanceledException("Another account was signed in meanwhile.");
    }

    /// <summary>
    /// Throws if a profile has left its account during a sync, or has to join it again with another game. Its progress is then only here, so it must not be
    /// removed.
    /// </summary>
    private static void ThrowIfMoved(IProfile profile, ProfileAccount? before)
    {
        if (profile.Find<ProfileAccount>() != before)
            throw new ProfileSynchronizationException(profile, new SynchronizationException(SynchronizationState.NonSynchronized));
    }

    /// <summary>
    /// Replaces the profiles of a server by those that this device has of them. An unknown one keeps its id, unless another profile here has it.
    /// </summary>
    private ReceivedList<IProfile> ToLocal(ReceivedList<IProfile> named)
    {
        IProfile[] known = [.. profiles, .. archive.All];
        return named.As(there => known.FirstOrDefault(profile => profile.StorageId == there.StorageId)
            ?? (known.Contains(there) ? new Profile(there.NewIdBeside, there.Nickname, there.Metadata) : there));
    }

    /// <summary>
    /// Archives a profile that its account no longer names. If it has progress that was never uploaded, it stays and joins the account again as a new one:
    /// somebody has deleted it elsewhere without knowing that.
    /// </summary>
    private async Task RemoveMissing(IProfile profile, string account)
    {
        var hasUnsentProgress = await HasUnsentProgress(profile);
        ThrowIfAccountChanged(account);
        // Never interrupt a game, which has the save open, nor its start. A later synchronisation will remove the profile.
        if (!profiles.Contains(profile) || storages.Contains(profile.Id) || profile.Equals(starting)) return;
        if (!hasUnsentProgress)
        {
            archive.ArchiveMissing(profile);
            // An adult may have deleted it here, and the response was lost. Or it had stayed after an earlier deletion.
            foreach (var notice in new[] { NotDeleted, Kept })
                screens.Notices.Forget(notice, NameValidator.Shorten(profile.Nickname), screens.Notices.Account());
            return;
        }
        profile.AssignTo(account, isAnonymous: service.IsAnonymous);
        profiles.Update(profile);
        screens.Notices.Add(Kept, NameValidator.Shorten(profile.Nickname), screens.Notices.Account());
    }
}
