namespace Pawnhollow.Family;

/// <summary>Knows which child of the account is the one that a parent has tried to add before.</summary>
public sealed class Twins(
    IProfileManager children, IProfileSessionManager sessions, FamilyLoginAccessController login, Func<IProfile, IProfileStateManager> createStateManager)
{
    /// <summary>Finds the child when an earlier try has added it to the account, and only the answer was lost.</summary>
    /// <param name="nickname">What it is called.</param>
    /// <param name="mayHavePlayed">Whether it may have begun on another computer since. Otherwise it has found nothing yet.</param>
    public async Task<IProfile?> Find(string nickname, bool mayHavePlayed = false)
    {
        foreach (var other in children.Where(other => other.Account == login.CurrentUserId && other.Nickname == nickname).ToArray())
        {
            if (mayHavePlayed) return other;
            using var states = createStateManager(other);
            if (await states.GetState() is null && !sessions.IsPlaying(other)) return other;
        }
        return null;
    }
}
