namespace Pawnhollow.Family;

/// <summary>
/// Logs a family out of this computer. Its profiles are removed when all their progress is safe in the cloud. If the cloud can't be
/// reached, the parent may log out anyway: then the saves stay on the disk and return with the next login.
/// </summary>
public sealed class LogoutMenu(LoginDialogs dialogs, FamilyLoginAccessController login, IProfileManager children, ProfileArchive archive,
    ISyncProfileManager sync, AccountProfiles accountProfiles, DefaultProfiles defaultProfiles, Players players, LoginStore store, DataStorageManager storages,
    BackendSettings backend, Screens screens)
{
    /// <summary>Asks the parent, then logs out. Returns whether the account is signed out.</summary>
    public async Task<bool> Open()
    {
        if (!login.HasNamedAccount)
        {
            // The server has ended the login since the button was shown, so it is unknown whether the cloud has all progress.
            var foreign = children.Where(child => child.Account.Length > 0 && child.Account != login.CurrentUserId).ToArray();
            if (!await screens.Ask(new Question("Pebblecap.Login.ForceLogoutWarning")
            {
                Title = "logout",
                Profiles = ListOf(foreign),
                Yes = "logout",
                No = "cancel",
            })) return false;
            foreach (var ended in foreign.Select(child => child.Account).Distinct()) await EndLogin(ended);
            return true;
        }
        if (IsDeletionExpected && !await AskWhetherDeleted()) return false;
        // Remember the id: the server may end the login meanwhile. Then the current id is empty, which would select the local profiles.
        var account = login.CurrentUserId;
        var leaving = IsDeletionExpected ? [] : ListOf(children.Where(child => child.Account == account || IsJoining(child, account)));
        var copies = IsDeletionExpected ? [] : ListOf(children.Where(child => MayBeCopied(child, account)));
        var message = leaving.Length == 0 ? "Account.LogOutAlone" : backend.HasCloud ? "logout_dialog_message" : "Pebblecap.Login.ForceLogoutWarning";
        var texts = new List<(string Text, string Name)> { (message, login.AccountName) };
        // The faces below the last text are those of the children who leave.
        if (players.OnlyHere is { Length: > 0 } staying) texts.Insert(0, ("Account.StayHere", staying));
        Question? question = null;
        var isOut = await dialogs.LogOut(work => question = new Question(texts[0].Text, texts[0].Name)
        {
            Title = "logout",
            Profiles = leaving,
            MoreParagraphs = [.. texts.Skip(1)],
            Yes = "logout",
            No = copies.Length == 0 ? "cancel" : "Account.LeaveCopy",
            HasCloseButton = copies.Length > 0,
            Work = work,
        }, token => LogOut(account, leavesCopy: false, token), () => EndLogin(account));
        if (isOut || copies.Length == 0 || question is not { IsDeclined: true }) return isOut;
        return await dialogs.LogOut(work => new Question("Account.LeaveCopy.Message", login.AccountName)
        {
            Title = "logout",
            Profiles = copies,
            Yes = "logout",
            No = "cancel",
            Work = work,
        }, token => LogOut(account, leavesCopy: true, token), () => EndLogin(account, leavesCopy: true));
    }

    /// <summary>
    /// Asks whether the parent has really deleted the account on the page that was opened. Many only look at it. Returns false if the parent closes the
    /// question, which ends the logout.
    /// </summary>
    private async Task<bool> AskWhetherDeleted()
    {
        var question = new Question("Account.Deleted.Message", login.AccountName)
        {
            Title = "Account.Delete",
            Yes = "Account.Deleted.Yes",
            No = "Account.Deleted.No",
            HasCloseButton = true,
            IsNeutral = true,
        };
        var isDeleted = await screens.Ask(question);
        if (question.IsDeclined) login.ExpectDeletion(false);
        return isDeleted || question.IsDeclined;
    }

    /// <summary>
    /// Whether a parent has opened the page that deletes the account. Then all profiles stay here and wait for another account, because this one may
    /// soon be gone with all that it has.
    /// </summary>
    private bool IsDeletionExpected => store.Data.DeletionPageOpenedAt > 0;

    private static ProfileListItem[] ListOf(IEnumerable<IProfile> leaving) => [.. leaving.Select(child => child.ToListItem())];

    /// <summary>Returns whether a logout first adds this local profile to the account. Those that a visitor has left out stay here.</summary>
    private static bool IsJoining(IProfile child, string account) => child.Account.Length == 0 && !child.IsExcludedFrom(account);

    /// <summary>Returns whether a copy of the profile can stay here. One that nobody has played would only be there twice after the next login.</summary>
    private bool MayBeCopied(IProfile child, string account) => child.Account == account && players.HasSave(child) || IsJoining(child, account);

    private IProfile[] ChildrenOf(string account) => [.. children.Where(child => child.Account == account)];

    private async Task LogOut(string account, bool leavesCopy, CancellationToken token)
    {
        var before = ChildrenOf(account);
        try
        {
            // Don't fetch the profile list: the server may have deleted the profiles already, and they would disappear here.
            if (IsDeletionExpected) await All(before.Select(child => sync.TrySynchronize(child, token)).ToArray());
            else await SynchronizeAndRemove(account, leavesCopy, token);
        }
        catch (ServiceException) when (login.CurrentUserId == account)
        {
            // The cloud refuses the data of a profile that was deleted on another device. Refreshing the list removes such profiles, so that
            // they don't block the logout. Any other refusal means that progress exists only here.
            await sync.TrySynchronizeAll();
            if (ChildrenOf(account).SequenceEqual(before)) throw;
            await SynchronizeAndRemove(account, leavesCopy, token);
        }
        await EndLogin(account, leavesCopy);
    }

    private async Task SynchronizeAndRemove(string account, bool leavesCopy, CancellationToken token)
    {
        if (login.CurrentUserId != account) throw new LoginAccessException("The login has ended, so it is unknown whether all progress is in the cloud.");
        // If the account stopped listing its profiles only today, the server may have lost them for a moment. Their latest progress may
        // exist only here.
        if (ChildrenOf(account).Length == 0 && archive.HasNewlyMissing(account)) throw new UnsentException(ProfileArchive.DefaultKey, null);
        await UploadLocalProfiles();
        if (!leavesCopy)
        {
            await sync.SynchronizeAndRemoveAll(ChildrenOf(account), token);
            return;
        }
        await All(ChildrenOf(account).Select(child => sync.Synchronize(child, token)).ToArray());
        // A child whose game was just separated from that of a sibling is not in the account yet.
        await UploadLocalProfiles();
    }

    /// <summary>
    /// Adds the profiles of children who have played while the server failed to the account. Throws if one of them stays local, because
    /// only this computer has its progress.
    /// </summary>
    private async Task UploadLocalProfiles()
    {
        ServiceException? failure = null;
        // Nobody plays any more, so delete a chosen placeholder too if it was never played.
        defaultProfiles.Chosen = null;
        // Add children who were deleted elsewhere today again at once: after the logout, only this computer would have them.
        foreach (var child in children.Where(child => child.Find<DeletedElsewhere>() is not null)) child.Keep(new DeletedElsewhere());
        try
        {
            await accountProfiles.AddLocalProfiles();
        }
        catch (ServiceException exception)
        {
            failure = exception;
        }
        if (failure is not null || children.Any(child => IsJoining(child, login.CurrentUserId)))
            throw new UnsentException("the profile list", failure);
    }

    /// <summary>Logs out, and archives the profiles that are still here because the cloud does not have all of their progress.</summary>
    /// <param name="leavesCopy">Whether those with a save stay here as local ones. A visitor may have taken children of this house into the account.</param>
    private async Task EndLogin(string account, bool leavesCopy = false)
    {
        if (leavesCopy)
        {
            // The account may have listed no profiles for a moment.
            if (ChildrenOf(account).Length == 0 && archive.HasNewlyMissing(account)) archive.RestoreAllOf(account);
            foreach (var child in children.Where(child => MayBeCopied(child, account)).ToArray())
            {
                // One that the account has stopped listing for a moment is local already.
                if (child.Account.Length > 0 || child.Find<DeletedElsewhere>() is not null) child.Keep(new FromDeletedAccount { Account = account });
                child.AssignTo("");
                child.ExcludeFrom(account);
                children.Update(child);
            }
            // Write the list before the login is deleted. After a power loss in between, the copies would still belong to that account.
            storages.PersistChanges();
        }
        if (login.CurrentUserId == account)
        {
            if (IsDeletionExpected) login.ReportDeletion();
            await login.Logout();
        }
        // The server has ended the login already. As after any logout, the next launch must not offer the account.
        else store.Decline(account);
        foreach (var child in ChildrenOf(account)) archive.Archive(child);
    }
}
