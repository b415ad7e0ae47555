namespace Pawnhollow.Family;

/// <summary>Brings children who live on this computer alone into the account that is signed in, with all that they have found.</summary>
public sealed class LonelyChildren(IProfileManager children, ISyncProfileManager sync, IProfileSessionManager sessions,
    Session session, ProfileCare care, Newcomers newcomers, DataFolder folder,
    Func<IProfile, IProfileStateManager> createStateManager, Log log)
{
    public event Action<ChildJoined>? Joined;

    /// <summary>
    /// They belong to it from now on. A child who plays just now is not disturbed, and one who may be in the account of its parent already waits for
    /// that: else it would be there twice.
    /// </summary>
    public async Task JoinAccount(CancellationToken token = default)
    {
        if (session.Data.AwaitsParent) return;
        foreach (var child in children.Where(child => child.Account.Length == 0 && !sessions.IsPlaying(child)).ToArray())
        {
            if (await IsStandIn(child)) await care.Delete(child);
            else await Join(child, token);
        }
    }

    /// <summary>Whether the child was only made because those of the account could not be fetched, and has never played.</summary>
    private async Task<bool> IsStandIn(IProfile child)
    {
        if (child.Nickname != newcomers.Name || children.All(other => other.Account != session.Data.UserId)) return false;
        using var states = createStateManager(child);
        return await states.GetState() is null;
    }

    /// <summary>What it has is safe under its new id before the old one goes.</summary>
    private async Task Join(IProfile child, CancellationToken token)
    {
        using var before = createStateManager(child);
        var state = await before.GetState();
        var place = await FindPlace(child, state);
        if (place is null && children.Count >= children.Capacity)
        {
            log.Info($"{child} goes on alone until there is room for it");
            return;
        }
        var joined = place ?? await sync.SynchronizedCreate(child.Nickname, token);
        child.Keep(new PlaceInAccount { Id = joined.Id });
        children.Update(child);
        try
        {
            before.ExpectRest();
        }
        catch (ProfileStateSynchronizationException)
        {
            // The child has begun to play meanwhile: then it goes on as it is, and the next time it finds its place in the account empty.
            children.Remove(joined);
            throw;
        }
        using (var after = createStateManager(joined))
        {
            if (state is not null) await after.SetState(state);
        }
        await Work(folder.Flush);
        // The disk takes its time, too.
        before.ExpectRest();
        if (child.Equals(children.Current)) children.Current = joined;
        await before.SetState(null);
        children.Remove(child);
        Joined.Raise(new ChildJoined(child, joined));
        await care.Describe(joined, child.Family);
        log.Info($"===> {child} plays as {joined} from now on");
    }

    /// <summary>
    /// After an earlier try that came to no end, the account has the child already: still empty, or with just the same. One that is only called
    /// the same is another child, and where the cloud could not be asked, it may have a lot.
    /// </summary>
    private async Task<IProfile?> FindPlace(IProfile child, ICommit? here)
    {
        if (child.Find<PlaceInAccount>() is not { } place || children.Get(place.Id) is not { } other) return null;
        if (other.Account != session.Data.UserId || sessions.IsPlaying(other)) return null;
        using var states = createStateManager(other);
        var there = await states.GetState();
        if (there is not null) return here is not null && there.Data.AsSpan().SequenceEqual(here.Data) ? other : null;
        try
        {
            await sync.Synchronize(other);
        }
        catch (SynchronizationException)
        {
            return null;
        }
        return await states.GetState() is null && !sessions.IsPlaying(other) ? other : null;
    }
}
