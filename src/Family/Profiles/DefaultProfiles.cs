namespace Pawnhollow.Family;

/// <summary>
/// Placeholder profiles, made so that a child can play while the account does not return its own profiles. When those are back, a
/// placeholder that was never played is deleted, and the previous profile is selected again.
/// </summary>
public sealed class DefaultProfiles(IProfileManager children, IProfileSessionManager sessions, NewProfileFactory newProfileFactory, FamilyProfileEditor editor,
    LoginStore store, Func<IProfile, IProfileStateManager> createStateManager, Log log)
{
    /// <summary>Adds a local placeholder.</summary>
    public Profile AddPlaceholder()
    {
        var child = newProfileFactory.Create();
        child.Keep(new PlaceholderFor { Id = children.CurrentId, Name = child.Nickname });
        children.Add(child);
        return child;
    }

    /// <summary>Deletes the profile if it is a placeholder that was never played. Returns whether it was deleted.</summary>
    public async Task<bool> RemoveIfUnused(IProfile child)
    {
        var (account, placeholder) = (store.Data.UserId, child.Find<PlaceholderFor>());
        // A placeholder that was renamed stays.
        if (child.Account.Length > 0 || child.Nickname != (placeholder is { Name.Length: > 0 } ? placeholder.Name : newProfileFactory.Name)
            || sessions.IsPlaying(child)) return false;
        if (account.Length == 0 || children.All(other => other.Account != account)) return false;
        using (var states = createStateManager(child))
        {
            if (await states.GetState() is not null) return false;
        }
        if (child.Equals(children.Current) && placeholder is not null && children.Get(placeholder.Id) is { } replaced)
            children.Current = replaced;
        await editor.Delete(child);
        return true;
    }

    /// <summary>Deletes all placeholders that were never played. One that can't be deleted now does not hold up the others.</summary>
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
                log.Info($"{child} may be an unused placeholder, but it can't be deleted now: {exception.Message}");
            }
        }
    }

    /// <summary>Returns whether a profile can't be moved or deleted only because it has begun to play or its file is unavailable.</summary>
    internal static bool IsTemporary(Exception failure) =>
        failure is ProfileStateSynchronizationException or IOException or UnauthorizedAccessException;
}
