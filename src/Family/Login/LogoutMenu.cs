namespace Pawnhollow.Family;

/// <summary>
/// Lets a family leave this computer. Its children go when all that they have is safe in their account. Where that can't be reached, a parent
/// may still go: then what they have stays on the disk, and is there again at the next login.
/// </summary>
public sealed class LogoutMenu(LoginDialogs dialogs, FamilyLoginAccessController login, IProfileManager children, ProfileArchive archive,
    ISyncProfileManager sync, BackgroundSync errands, PendingProfiles profiles, BackendSettings backend)
{
    /// <summary>Asks first. Ends with whether the account is signed out.</summary>
    public async Task<bool> Open()
    {
        if (!login.LoggedIn) return true;
        // The server may end the login on the way. A child who lives on this computer alone has no part in it then either.
        var account = login.CurrentUserId;
        return await dialogs.LogOut(work => new Question(backend.HasCloud ? "logout_dialog_message" : "Pebblecap.Login.ForceLogoutWarning", login.AccountName)
        {
            Title = "logout",
            Yes = "logout",
            No = "cancel",
            Work = work,
        }, token => Leave(account, token), () => LeaveAnyway(account));
    }

    private IProfile[] ChildrenOf(string account) => [.. children.Where(child => child.Account == account)];

    private async Task Leave(string account, CancellationToken token)
    {
        // Who is on the way comes into the account before nobody is signed in any more.
        await profiles.Flush(token);
        try
        {
            await LetGo(account, token);
        }
        catch (ServiceException) when (login.CurrentUserId == account)
        {
            // No cloud takes anything of a child that was deleted elsewhere. The list tells who that is, and it holds nobody back.
            var count = ChildrenOf(account).Length;
            await errands.SynchronizeAll();
            if (ChildrenOf(account).Length == count) throw;
            await LetGo(account, token);
        }
        if (login.CurrentUserId == account) await login.Logout();
    }

    private Task LetGo(string account, CancellationToken token)
    {
        if (login.CurrentUserId != account) throw new LoginAccessException("The login has ended before, so it is not known whether all is safe.");
        var leaving = ChildrenOf(account);
        // An account that names nobody since today may have forgotten them for a minute. What they have found last is only here then.
        if (leaving.Length == 0 && archive.WentMissingToday(account)) throw new UnsentException(ProfileArchive.UsualKey, null);
        return sync.SynchronizeAndRemoveAll(leaving, token);
    }

    private async Task LeaveAnyway(string account)
    {
        foreach (var child in ChildrenOf(account)) archive.Archive(child);
        if (login.CurrentUserId == account) await login.Logout();
    }
}
