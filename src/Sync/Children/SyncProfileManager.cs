using Pawnhollow.Backend;
using Pawnhollow.Framework;

namespace Pawnhollow.Sync;

/// <inheritdoc cref="ISyncProfileManager"/>
public sealed class SyncProfileManager(IProfileManager profiles, IProfileService service, ProfileSynchronizerManager synchronizers,
    IProfileSessionManager sessions, ProfileArchive archive, PendingDeletions deletions, Func<IProfile, IProfileStateManager> createStateManager, Log log)
    : ISyncProfileManager
{
    public event Action<IProfile>? Deleted { add => deletions.Deleted += value; remove => deletions.Deleted -= value; }

    public async Task<IReadOnlyList<IProfile>> Synchronize(
        CancellationToken token = default, Func<IProfile, Exception, bool>? catchException = null)
    {
        var (account, known) = (service.Account, profiles.ToArray());
        string[] before = [.. known.Select(profile => profile.Id), .. deletions.Ids];
        deletions.Retry();
        // A user who signs out meanwhile must not make children look safe that have yet to be sent.
        foreach (var profile in known.Where(BelongsHere)) synchronizers.GetOrCreate(profile);
        var named = await service.GetProfiles(token);
        // This list says nothing about the children of another account.
        ThrowIfAccountChanged(account);
        // The list may change while some of this waits.
        var gone = profiles.Where(profile => known.Contains(profile) && BelongsHere(profile) && named.IsKnownToLack(profile)).ToArray();
        await All(gone.Select(profile => ArchiveMissing(profile, account, token)).ToArray());
        ThrowIfAccountChanged(account);
        foreach (var profile in archive.UpdateMissing(account, named)) await DeleteHere(profile);
        // Nor may it know who has left this device since it was asked for.
        string[] departed = [.. before, .. deletions.Ids];
        IProfile[] listed = [.. named.Where(profile => profiles.Contains(profile) || !departed.Contains(profile.Id))];
        profiles.MakeRoomFor(profiles.Count + listed.Count(profile => !profiles.Contains(profile)));
        foreach (var profile in listed) AddOrAdopt(archive.Find(profile.Id) ?? profile);
        var mine = profiles.Where(listed.Contains).ToArray();
        var results = await mine.Select(profile => Synchronize(profile, token)).WhenAllOrException();
        foreach (var (profile, result) in mine.Zip(results))
        {
            result.Match(_ => { }, failure =>
            {
                if (catchException?.Invoke(profile, failure) != true) throw Wrap(profile, failure);
            });
        }
        return listed;
    }

    public async Task<IProfile> Synchronize(IProfile profile, CancellationToken token = default)
    {
        var before = Profile.CopyOf(profile);
        var (state, fault) = await Ask(profile, token);
        if (profiles.Contains(profile) && (before.Nickname != profile.Nickname || !before.Metadata.SequenceEqual(profile.Metadata)))
            profiles.Update(profile);
        return state == SynchronizationState.Synchronized
            ? profile
            : throw new ProfileSynchronizationException(profile, fault ?? new SynchronizationException(state));
    }

    public async Task<IProfile> SynchronizedCreate(string nickname, CancellationToken token = default)
    {
        // With a full list every try would leave another child on the server.
        if (profiles.Count >= profiles.Capacity)
            throw new ProfileException(new Profile("", nickname), "{0} would provoke an excess of capacity");
        var account = service.Account;
        var made = await service.Create(nickname, token);
        ThrowIfAccountChanged(account);
        AddOrAdopt(made);
        // The list may have brought the child before this answer came.
        return profiles.Get(made.Id) ?? made;
    }

    public async Task<IProfile> SynchronizedDelete(IProfile profile, PendingOperation? pendingOperation = null)
    {
        if (!profiles.Contains(profile)) throw new ArgumentException($"Profile {profile} is unknown", nameof(profile));
        if (IsForeign(profile)) throw new LoginAccessException($"{profile} belongs to an account that is not signed in, so it can't be deleted there.");
        pendingOperation?.Commit();
        await deletions.Delete(profile, pendingOperation);
        return profile;
    }

    public Task DeleteHere(IProfile profile) => deletions.DeleteLocally(profile);

    public async Task<IProfile> SynchronizedAdd(IProfile profile, CancellationToken token = default)
    {
        var account = service.Account;
        try
        {
            await Synchronize(profile, token);
            ThrowIfAccountChanged(account);
            AddOrAdopt(profile);
            return profile;
        }
        finally
        {
            // The next try comes with another object for the same child, and may have begun already.
            if (!profiles.Contains(profile)) synchronizers.Forget(profile);
        }
    }

    public async Task<IProfile> SynchronizedRemove(IProfile profile, CancellationToken token = default)
    {
        if (IsForeign(profile) || !synchronizers.IsInCloud(profile))
        {
            // No cloud can be asked now whether it has all that the child has.
            archive.Archive(profile);
            return profile;
        }
        // Nor must he who signs out just now make it look safe.
        synchronizers.GetOrCreate(profile);
        using var states = createStateManager(profile);
        // From here on it notices when the child goes on, and then nothing is deleted.
        await states.GetState();
        await Synchronize(profile, token);
        await states.SetState(null);
        profiles.Remove(profile);
        return profile;
    }

    public async Task SynchronizeAndRemoveAll(IEnumerable<IProfile> leaving, CancellationToken token = default)
    {
        var account = service.Account;
        // Nobody may sign in here again for a long time.
        await deletions.Flush(token);
        var all = leaving.Select(profile => (Profile: profile, States: createStateManager(profile))).ToArray();
        try
        {
            var own = all.Where(one => !IsForeign(one.Profile)).ToArray();
            // From here on it is noticed when a child goes on, and then nothing of it is deleted.
            await All(own.Select(one => one.States.GetState()).ToArray());
            var results = await own.Select(one => Synchronize(one.Profile, token)).WhenAllOrException();
            token.ThrowIfCancellationRequested();
            if (service.Account != account) throw new LoginAccessException("The login has ended, so it is not known whether all is safe.");
            foreach (var (one, result) in own.Zip(results)) result.Match(_ => { }, failure => ThrowUnlessHarmless(one.Profile, failure));
            // Nothing is waited for any more, so they leave in the same moment.
            foreach (var (profile, states) in all) await Remove(profile, states);
        }
        finally
        {
            foreach (var (_, states) in all) states.Dispose();
        }
    }

    public async Task<IProfile> SynchronizedUpdate(IProfile profile, CancellationToken token = default)
    {
        // The synchroniser notes when the child was changed. It may not have been made since the start.
        if (profiles.Contains(profile)) synchronizers.GetOrCreate(profile);
        profile.InternalUpdate();
        // It lasts here, whether the cloud hears of it today or tomorrow.
        if (profiles.Contains(profile)) profiles.Update(profile);
        return await Synchronize(profile, token);
    }

    /// <summary>
    /// Passes a failure on, unless the cloud only has something better, which waits there for the child. Whom the account may no longer ask for,
    /// such as a pupil who has left the class, holds nobody back either: tomorrow the answer is the same.
    /// </summary>
    private static void ThrowUnlessHarmless(IProfile profile, Exception failure)
    {
        if (!ProfileStateSynchronizationException.IsCauseOf(failure) && ServiceFaults.Of(failure) != ServiceFault.Refused)
            throw Wrap(profile, failure);
    }

    /// <summary>
    /// Synchronises a child. When another caller interrupts that by asking for the same child, it is asked once more after him: he may give
    /// up before anything is done.
    /// </summary>
    private async Task<(SynchronizationState State, SynchronizationException? Fault)> Ask(IProfile profile, CancellationToken token)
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

    private static bool IsSafe(ISynchronizer synchronizer) => synchronizer.State == SynchronizationState.Synchronized
        || synchronizer.Fault is { IsAllSent: true } fault && ServiceFaults.Of(fault) == ServiceFault.Refused;

    /// <summary>What the child has is deleted when the cloud has all of it, and else put aside.</summary>
    private async Task Remove(IProfile profile, IProfileStateManager states)
    {
        try
        {
            // A child without a cloud is always in line with it, and has all that it has only here.
            if (!IsForeign(profile) && synchronizers.IsInCloud(profile) && IsSafe(synchronizers.GetOrCreate(profile)))
            {
                await states.SetState(null);
                profiles.Remove(profile);
                return;
            }
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            log.Info($"What {profile} has stays on this device: {exception.GetBaseException().Message}");
        }
        if (profiles.Contains(profile)) archive.Archive(profile);
    }

    private static ProfileSynchronizationException Wrap(IProfile profile, Exception failure) => failure switch
    {
        ProfileSynchronizationException known => known,
        SynchronizationException fault => new ProfileSynchronizationException(profile, fault),
        _ => new ProfileSynchronizationException(profile, new SynchronizationException(SynchronizationState.Faulted, failure)),
    };

    private bool BelongsHere(IProfile profile) => profile.Account == service.Account;

    /// <summary>Whether the child belongs to another account. One that lives on this device alone is not.</summary>
    private bool IsForeign(IProfile profile) => profile.Account.Length > 0 && !BelongsHere(profile);

    /// <summary>
    /// Fails when another account is signed in by now: what was asked for one must not decide about the children of the next.
    /// </summary>
    private void ThrowIfAccountChanged(string account)
    {
        if (service.Account != account) throw new OperationCanceledException("Another account was signed in meanwhile.");
    }

    private void AddOrAdopt(IProfile profile)
    {
        if (profiles.Get(profile.Id) is { } known)
        {
            if (BelongsHere(known)) return;
            AssignToAccount(known);
            profiles.Update(known);
            return;
        }
        if (!BelongsHere(profile)) AssignToAccount(profile);
        profiles.Add(profile);
    }

    private void AssignToAccount(IProfile profile) => profile.Keep(new ProfileAccount { Id = service.Account });

    /// <summary>
    /// Takes a child out of the list whom its account no longer names. A server may be wrong about that, and about what it has got: all
    /// that the child has stays on the disk until its account has not named it for thirty days.
    /// </summary>
    private async Task ArchiveMissing(IProfile profile, string account, CancellationToken token)
    {
        // A child is not taken out of its game. It goes the next time.
        if (sessions.IsPlaying(profile)) return;
        try
        {
            await Synchronize(profile, token);
        }
        catch (Exception exception) when (exception is SynchronizationException || !profiles.Contains(profile))
        {
            // What could not be sent is still here.
        }
        ThrowIfAccountChanged(account);
        if (profiles.Contains(profile) && !sessions.IsPlaying(profile)) archive.Archive(profile);
    }
}
