namespace Pawnhollow.Family;

/// <summary>
/// Logs a parent out of this computer. The children of the account leave when all their progress is in the cloud, unless the parent leaves a copy
/// here. If the cloud can't be reached, the parent may log out anyway: then the children stay in the list, as after the end of a login.
/// </summary>
public sealed class LogoutMenu(LoginDialogs dialogs, FamilyLoginAccessController login, IProfileManager children, ISyncProfileManager sync,
    AccountProfiles profiles, LoginStore store, DataStorageManager storages, BackendSettings backend)
{
    /// <summary>Text key of the line before a logout that could not upload everything.</summary>
    private const string AnywayText = "Account.LogOutAnyway";

    /// <summary>Asks the parent, then logs out. Returns whether the account is signed out.</summary>
    public async Task<bool> Open()
    {
        // The server has ended the login since the button was shown.
        if (!login.HasNamedAccount) return true;
        // Remember the id, because that can also happen during the logout.
        var account = login.CurrentUserId;
        var leaving = ChildrenOf(account).Select(children.Describe).ToArray();
        if (leaving.Length == 0) return await LogOut(MakeQuestion("Account.LogOutAlone"));
        var question = MakeQuestion(backend.HasCloud ? "logout_dialog_message" : "Pebblecap.Login.ForceLogoutWarning", offersCopy: true);
        // The second answer of the question is to leave a copy.
        return await LogOut(question) || question.IsDeclined && await LogOut(MakeQuestion("Account.LeaveCopy.Message"), leavesCopy: true);

        Question MakeQuestion(string text, bool offersCopy = false) => new(text, login.AccountName)
        {
            Title = "logout",
            Profiles = leaving,
            Yes = "logout",
            No = offersCopy ? "Account.LeaveCopy" : "cancel",
            HasCloseButton = offersCopy,
        };

        Task<bool> LogOut(Question question, bool leavesCopy = false) =>
            dialogs.LogOut(question, token => UploadAndLeave(account, leavesCopy, token), () => EndLogin(account, leavesCopy), AnywayText);
    }

    private IProfile[] ChildrenOf(string account) => [.. children.Where(child => child.Account == account)];

    private async Task UploadAndLeave(string account, bool leavesCopy, CancellationToken token)
    {
        // The token of a deleted account stays valid for a while, so an upload proves nothing.
        await login.RefreshToken(token);
        try
        {
            await Upload();
        }
        catch (ServiceException) when (login.CurrentUserId == account)
        {
            // The cloud refuses the progress of a child that was deleted on another device. The list tells about that.
            await profiles.TrySynchronize();
            await Upload();
        }
        await EndLogin(account, leavesCopy);

        async Task Upload()
        {
            if (ChildrenOf(account).Any(child => !child.IsConfirmed)) await profiles.Synchronize(token);
            if (leavesCopy) await All(ChildrenOf(account).Select(child => sync.Synchronize(child, token)).ToArray());
            if (ChildrenOf(account).Any(child => !child.IsConfirmed)) throw new UnsentException();
            if (!leavesCopy) await sync.SynchronizedRemove(ChildrenOf(account), token);
        }
    }

    /// <param name="leavesCopy">Whether the children of the account belong to none from now on.</param>
    private async Task EndLogin(string account, bool leavesCopy)
    {
        foreach (var child in leavesCopy ? ChildrenOf(account) : [])
        {
            child.AssignTo("");
            children.Update(child);
        }
        // Write the list before the login is deleted. After a power loss in between, the copies would still belong to that account.
        storages.PersistChanges();
        if (login.CurrentUserId == account) await login.Logout();
        // The server has ended the login already. As after any logout, the next launch must not offer the account.
        else store.Decline(account);
    }
}
