namespace Pawnhollow.Family;

/// <summary>
/// Children who were only made so that somebody can play while the account does not tell who its children are. When those are back, a
/// stand-in who has never played goes, and whoever played before plays on.
/// </summary>
public sealed class StandIns(IProfileManager children, IProfileSessionManager sessions, Newcomers newcomers, ProfileCare care, KeptLogin kept,
    Func<IProfile, IProfileStateManager> createStateManager, Log log)
{
    /// <summary>A new one, which lives on this computer alone.</summary>
    public Profile Add()
    {
        var child = newcomers.Make();
        child.Keep(new StandsFor { Id = children.CurrentId, Name = child.Nickname });
        children.Add(child);
        return child;
    }

    /// <summary>Ends with whether the child was one of them, and has gone.</summary>
    public async Task<bool> Dismiss(IProfile child)
    {
        var (account, before) = (kept.Data.UserId, child.Find<StandsFor>());
        // Who has got a name of its own is here to stay.
        if (child.Account.Length > 0 || child.Nickname != (before is { Name.Length: > 0 } ? before.Name : newcomers.Name) || sessions.IsPlaying(child)) return false;
        if (account.Length == 0 || children.All(other => other.Account != account)) return false;
        using (var states = createStateManager(child))
        {
            if (await states.GetState() is not null) return false;
        }
        if (child.Equals(children.Current) && before is not null && children.Get(before.Id) is { } back) children.Current = back;
        await care.Delete(child);
        return true;
    }

    /// <summary>The same for all who are here. Nobody has to wait for one who can't go now.</summary>
    public async Task DismissAll()
    {
        foreach (var child in children.ToArray())
        {
            try
            {
                await Dismiss(child);
            }
            catch (Exception exception) when (HasToStay(exception))
            {
                log.Info($"{child} may have stood in for others, and goes another time: {exception.Message}");
            }
        }
    }

    /// <summary>Whether a child can't go only because it has begun to play, or its file is away.</summary>
    internal static bool HasToStay(Exception failure) =>
        failure is ProfileStateSynchronizationException or IOException or UnauthorizedAccessException;
}
