namespace Pawnhollow.Family;

/// <summary>Brings children who live on this computer alone into the account that is signed in, with all that they have found.</summary>
public sealed class LonelyChildren(IProfileManager children, ISyncProfileManager sync, IProfileSessionManager sessions,
    FamilyLoginAccessController login, ProfileCare care, Twins twins, Newcomers newcomers, DataFolder folder,
    Func<IProfile, IProfileStateManager> createStateManager, Log log)
{
    /// <summary>They belong to it from now on. A child who plays just now is not disturbed.</summary>
    public async Task JoinAccount(CancellationToken token = default)
    {
        foreach (var child in children.Where(child => child.Account.Length == 0 && !sessions.IsPlaying(child)).ToArray())
        {
            if (await IsStandIn(child)) await care.Delete(child);
            else await Join(child, token);
        }
    }

    /// <summary>Somebody was needed while the children of the account could not be fetched, and nobody has played.</summary>
    private async Task<bool> IsStandIn(IProfile child)
    {
        if (child.Nickname != newcomers.Name || children.All(other => other.Account != login.CurrentUserId)) return false;
        using var states = createStateManager(child);
        return await states.GetState() is null;
    }

    /// <summary>What it has is safe under its new id before the old one goes.</summary>
    private async Task Join(IProfile child, CancellationToken token)
    {
        using var before = createStateManager(child);
        var state = await before.GetState();
        var twin = await twins.Find(child.Nickname, state);
        if (twin is null && children.Count >= children.Capacity)
        {
            log.Info($"{child} goes on alone until there is room for it");
            return;
        }
        var joined = twin ?? await sync.SynchronizedCreate(child.Nickname, token);
        try
        {
            before.ExpectRest();
        }
        catch (ProfileStateSynchronizationException)
        {
            // Somebody has begun to play meanwhile: then it goes on as it is, and the next time it finds its place in the account empty.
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
        await care.Describe(joined, child.Family);
        log.Info($"===> {child} plays as {joined} from now on");
    }
}
