namespace Pawnhollow.Family;

/// <summary>Knows which child of the account is the one that a parent has tried to add before.</summary>
public sealed class Twins(
    IProfileManager children, IProfileSessionManager sessions, FamilyLoginAccessController login, Func<IProfile, IProfileStateManager> createStateManager)
{
    /// <summary>Finds the child when an earlier try has added it to the account, and only the answer was lost. It has found nothing yet.</summary>
    public async Task<IProfile?> Find(string nickname)
    {
        foreach (var other in children.Where(other => IsNamesake(other, nickname)).ToArray())
        {
            using var states = createStateManager(other);
            if (await states.GetState() is null && !sessions.IsPlaying(other)) return other;
        }
        return null;
    }

    /// <summary>The same when it has begun to play on another computer since.</summary>
    public IProfile? FindPlayer(string nickname) => children.FirstOrDefault(other => IsNamesake(other, nickname));

    private bool IsNamesake(IProfile other, string nickname) => other.Account == login.CurrentUserId && other.Nickname == nickname;
}
