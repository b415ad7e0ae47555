namespace Pawnhollow.Family;

/// <summary>Knows which child of the account is the same as one that is about to be added to it.</summary>
public sealed class Twins(IProfileManager children, IProfileSessionManager sessions, FamilyLoginAccessController login,
    Func<IProfile, IProfileStateManager> createStateManager)
{
    /// <summary>
    /// After an earlier try of which nobody has heard the end, the account has the child already: still empty, or with just what it has here.
    /// </summary>
    public async Task<IProfile?> Find(string nickname, ICommit? here = null)
    {
        foreach (var other in children.Where(other => other.Account == login.CurrentUserId && other.Nickname == nickname).ToArray())
        {
            using var states = createStateManager(other);
            var there = await states.GetState();
            if ((there is null || (here is not null && there.Data.AsSpan().SequenceEqual(here.Data))) && !sessions.IsPlaying(other)) return other;
        }
        return null;
    }
}
