using System.Net;

namespace Pawnhollow.Sync;

/// <inheritdoc cref="ISyncProfileManager"/>
public sealed class SyncProfileManager(IProfileManager profiles, IProfileService service, ProfileSynchronizerManager synchronizers,
    IProfileSessionManager sessions, Func<IProfile, IProfileStateManager> createStateManager) : ISyncProfileManager
{
    public async Task<IReadOnlyList<IProfile>> Synchronize(
        CancellationToken token = default, Func<IProfile, Exception, bool>? catchException = null)
    {
        var (account, known) = (service.Account, profiles.ToArray());
        // Whoever signs out meanwhile must not make children look safe that have yet to be sent.
        foreach (var profile in known.Where(BelongsHere)) synchronizers.GetOrCreate(profile);
        var listed = await service.GetProfiles(token);
        // This list says nothing about the children of somebody else.
        ExpectStill(account);
        // Nor may it know who was added or deleted here while it was on its way.
        listed = [.. listed.Where(profile => profiles.Contains(profile) || !known.Contains(profile))];
        // The list may change while some of this waits.
        var gone = profiles.Where(profile => known.Contains(profile) && BelongsHere(profile) && !listed.Contains(profile)).ToArray();
        await All(gone.Select(profile => Leave(profile, account, token)).ToArray());
        ExpectStill(account);
        profiles.MakeRoomFor(profiles.Count + listed.Count(profile => !profiles.Contains(profile)));
        foreach (var profile in listed) Welcome(profile);
        var mine = profiles.Where(listed.Contains).ToArray();
        var results = await mine.Select(profile => Synchronize(profile, token)).WhenAllOrException();
        foreach (var (profile, result) in mine.Zip(results))
        {
            result.Match(_ => { }, failure =>
            {
                if (catchException?.Invoke(profile, failure) != true) throw Blame(profile, failure);
            });
        }
        return listed;
    }

    public async Task<IProfile> Synchronize(IProfile profile, CancellationToken token = default)
    {
        var before = Profile.CopyOf(profile);
        var synchronizer = synchronizers.GetOrCreate(profile);
        var state = await synchronizer.Synchronize(token);
        if (profiles.Contains(profile) && (before.Nickname != profile.Nickname || !before.Metadata.SequenceEqual(profile.Metadata)))
            profiles.Update(profile);
        return state == SynchronizationState.Synchronized
            ? profile
            : throw new ProfileSynchronizationException(profile, synchronizer.Fault ?? new SynchronizationException(state));
    }

    public async Task<IProfile> SynchronizedCreate(string nickname, CancellationToken token = default)
    {
        // With a full list every try would leave another child on the server.
        if (profiles.Count >= profiles.Capacity)
            throw new ProfileException(new Profile("", nickname), "{0} would provoke an excess of capacity");
        var account = service.Account;
        var made = await service.Create(nickname, token);
        ExpectStill(account);
        Welcome(made);
        return made;
    }

    public async Task<IProfile> SynchronizedDelete(IProfile profile, CancellationToken token = default)
    {
        if (!profiles.Contains(profile)) throw new ArgumentException($"Profile {profile} is unknown", nameof(profile));
        await service.Delete(profile, token);
        using (var states = createStateManager(profile)) await states.SetState(null);
        profiles.Remove(profile);
        return profile;
    }

    public async Task<IProfile> SynchronizedAdd(IProfile profile, CancellationToken token = default)
    {
        var account = service.Account;
        try
        {
            await Synchronize(profile, token);
            ExpectStill(account);
            Welcome(profile);
            return profile;
        }
        finally
        {
            // Whoever tries again comes with another object for the same child.
            if (!profiles.Contains(profile)) synchronizers.Remove(profile);
        }
    }

    public async Task<IProfile> SynchronizedRemove(IProfile profile, CancellationToken token = default)
    {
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

    public async Task<IProfile> SynchronizedUpdate(IProfile profile, CancellationToken token = default)
    {
        // Whoever keeps it in line notes when it was changed, though nobody may have asked for that since the start.
        if (profiles.Contains(profile)) synchronizers.GetOrCreate(profile);
        profile.InternalUpdate();
        // It lasts here, whether the cloud hears of it today or tomorrow.
        if (profiles.Contains(profile)) profiles.Update(profile);
        return await Synchronize(profile, token);
    }

    private static ProfileSynchronizationException Blame(IProfile profile, Exception failure) => failure switch
    {
        ProfileSynchronizationException known => known,
        SynchronizationException fault => new ProfileSynchronizationException(profile, fault),
        _ => new ProfileSynchronizationException(profile, new SynchronizationException(SynchronizationState.Faulted, failure)),
    };

    /// <summary>Whether the storage itself says that this is nobody's child any more.</summary>
    private static bool IsUnknown(Exception failure) => SynchronizationException.CauseOf<CloudStorageBackendException>(failure)
        is { StatusCode: HttpStatusCode.Forbidden or HttpStatusCode.NotFound };

    private bool BelongsHere(IProfile profile) => profile.Account == service.Account;

    /// <summary>What was asked for one account must not decide about the children of the next.</summary>
    private void ExpectStill(string account)
    {
        if (service.Account != account) throw new OperationCanceledException("Another account was signed in meanwhile.");
    }

    private void Welcome(IProfile profile)
    {
        if (profiles.Get(profile.Id) is { } known)
        {
            if (BelongsHere(known)) return;
            Mark(known);
            profiles.Update(known);
            return;
        }
        if (!BelongsHere(profile)) Mark(profile);
        profiles.Add(profile);
    }

    private void Mark(IProfile profile) => profile.Keep(new ProfileAccount { Id = service.Account });

    /// <summary>
    /// The account no longer names the child, so it goes here too. What it has is deleted when the cloud has it, or says that there is no
    /// such child. Else it stays on the disk: whoever has made a mistake with the list finds it again.
    /// </summary>
    private async Task Leave(IProfile profile, string account, CancellationToken token)
    {
        // Nobody is taken out of a game. It goes the next time.
        if (sessions.IsPlaying(profile)) return;
        using var states = createStateManager(profile);
        await states.GetState();
        var isSafe = true;
        try
        {
            await Synchronize(profile, token);
        }
        catch (SynchronizationException failure)
        {
            isSafe = IsUnknown(failure);
        }
        ExpectStill(account);
        try
        {
            if (isSafe) await states.SetState(null);
            if (!sessions.IsPlaying(profile)) profiles.Remove(profile);
        }
        catch (ProfileStateSynchronizationException)
        {
            // It has gone on meanwhile.
        }
    }
}
