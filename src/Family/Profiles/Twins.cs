namespace Pawnhollow.Family;

/// <summary>Knows which child of the account is the same as one that is about to be added to it.</summary>
public sealed class Twins(IProfileManager children, ISyncProfileManager sync, IProfileSessionManager sessions, FamilyLoginAccessController login,
    Func<IProfile, IProfileStateManager> createStateManager)
{
    /// <summary>After an earlier try of which nobody has heard the end, the account has the child already.</summary>
    /// <param name="nickname">What the child is called. Two who are called the same need not be the same.</param>
    /// <param name="here">All that it has, if it has anything.</param>
    public async Task<IProfile?> Find(string nickname, ICommit? here = null)
    {
        foreach (var other in children.Where(other => other.Account == login.CurrentUserId && other.Nickname == nickname).ToArray())
        {
            if (!sessions.IsPlaying(other) && await IsSame(other, here) && !sessions.IsPlaying(other)) return other;
        }
        return null;
    }

    /// <summary>It is still empty, or has just the same. Where nobody could ask the cloud, it may have a lot.</summary>
    private async Task<bool> IsSame(IProfile other, ICommit? here)
    {
        using var states = createStateManager(other);
        if (await states.GetState() is { } there) return here is not null && there.Data.AsSpan().SequenceEqual(here.Data);
        if (here is null) return true;
        try
        {
            await sync.Synchronize(other);
        }
        catch (SynchronizationException)
        {
            return false;
        }
        return await states.GetState() is null;
    }
}
