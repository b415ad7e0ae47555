namespace Pawnhollow.Family;

/// <summary>
/// Children who were only made so that somebody can play while the account does not tell who its children are. When those are back, a
/// stand-in who has never played goes, and whoever played before plays on.
/// </summary>
public sealed class DefaultProfiles(IProfileManager children, IProfileSessionManager sessions, NewProfileFactory newProfileFactory, FamilyProfileEditor editor, LoginStore store,
    Func<IProfile, IProfileStateManager> createStateManager, Log log)
{
    /// <summary>A new one, which lives on this computer alone.</summary>
    public Profile AddPlaceholder()
    {
        var child = newProfileFactory.Make();
        child.Keep(new PlaceholderFor { Id = children.CurrentId, Name = child.Nickname });
        children.Add(child);
        return child;
    }

    /// <summary>Ends with whether the child was one of them, and has gone.</summary>
    public async Task<bool> RemoveIfUnused(IProfile child)
    {
        var (account, before) = (store.Data.UserId, child.Find<PlaceholderFor>());
        // Who has got a name of its own is here to stay.
        if (child.Account.Length > 0 || child.Nickname != (before is { Name.Length: > 0 } ? before.Name : newProfileFactory.Name) || sessions.IsPlaying(child)) return false;
        if (account.Length == 0 || children.All(other => other.Account != account)) return false;
        using (var states = createStateManager(child))
        {
            if (await states.GetState() is not null) return false;
        }
        if (child.Equals(children.Current) && before is not null && children.Get(before.Id) is { } back) children.Current = back;
        await editor.Delete(child);
        return true;
    }

    /// <summary>The same for all who are here. Nobody has to wait for one who can't go now.</summary>
    public async Task RemoveAllUnused()
    {
        foreach (var child in children.ToArray())
        {
            try
            {
                await RemoveIfUnused(child);
            }
            catch (Exception exception) when (IsTemporary(exception))
            {
                log.Info($"{child} may have stood in for others, and goes another time: {exception.Message}");
            }
        }
    }

    /// <summary>Whether a child can't go only because it has begun to play, or its file is away.</summary>
    internal static bool IsTemporary(Exception failure) =>
        failure is ProfileStateSynchronizationException or IOException or UnauthorizedAccessException;
}
