namespace Pawnhollow.Family;

/// <summary>Archives and restores profiles when another account signs in.</summary>
public sealed class AccountSwitcher(IProfileManager children, ProfileArchive archive, PendingDeletions deletions, IProfileSessionManager sessions,
    FamilyLoginAccessController login, LoginStore store, ProblemReport reports, Screens screens, SceneList scenes, IAppDataStorage storage,
    DataStorageManager storages, BackendSettings backend)
    : IStartable, IDisposable
{
    private readonly string anonymousAccountKey = backend.KeyOf("namelessAccount");
    private readonly string namedAccountKey = backend.KeyOf("namedAccount");

    /// <summary>Id of the account before the current change; empty if none was signed in.</summary>
    private string previousAccount = "";

    /// <summary>Whether profiles of other accounts are archived, to make room for those of the signed-in account.</summary>
    private bool archivesForeign;

    /// <summary>
    /// The last anonymous account that was signed in, unless it is gone. Stored beside the profiles, because the login itself can be lost:
    /// a backup does not contain it, and another user of the computer can't read it.
    /// </summary>
    private string LastAnonymousAccount
    {
        get => storage.GetString(anonymousAccountKey);
        set => Store(anonymousAccountKey, value);
    }

    /// <summary>
    /// The parent's account to which local profiles belong. Empty if it is gone, or if no parent was signed in. Like the anonymous one, it is
    /// stored beside the profiles, because the login itself can be lost.
    /// </summary>
    private string LastNamedAccount
    {
        get => storage.GetString(namedAccountKey);
        set => Store(namedAccountKey, value);
    }

    /// <summary>
    /// Profiles that no parent's account has: they are local, or belong to an anonymous account. They join the next parent's account, unless
    /// its parent only visits.
    /// </summary>
    public IEnumerable<IProfile> WithoutParent => children.Where(child => child.Account.Length == 0 || child.Account == LastAnonymousAccount
        || login.CurrentUserIsStubUser && child.Account == login.CurrentUserId);

    /// <summary>
    /// Archived profiles that the anonymous account has stopped listing. The server may have lost them for a while, and a login would take them
    /// along too.
    /// </summary>
    public IEnumerable<IProfile> MissingWithoutParent =>
        archive.All.Where(child => login.CurrentUserIsStubUser && child.Account == login.CurrentUserId && child.Find<MissingFromAccount>() is not null);

    public void Start()
    {
        // Keep the id of another one, whose login is lost: the next change of the user reports that.
        if (login.CurrentUserIsStubUser && LastAnonymousAccount.Length == 0) LastAnonymousAccount = login.CurrentUserId;
        UpdateNamedAccount();
        previousAccount = login.CurrentUserId;
        archivesForeign = !login.CurrentUserIsStubUser;
        RestoreOwn();
        RestoreForeign();
        login.AccountGone += OnAccountGone;
        login.CurrentUserChanged += OnUserChanged;
        scenes.SceneLoaded += OnSceneLoaded;
    }

    public void Dispose() => scenes.SceneLoaded -= OnSceneLoaded;

    /// <summary>Makes the profiles local that wait for a deleted account. Otherwise they would wait for ever.</summary>
    public Task ReleaseFromDeletedAccounts() => login.FindDeletedAccounts([.. children.Concat(archive.All).Select(child => child.Account)]);

    /// <summary>
    /// Moves the profiles of a removed account to the account it was merged into. Without one they become local, until they join the next
    /// account. They join only a named one if a parent may have deleted theirs on purpose, or if they may exist in a named one already.
    /// </summary>
    private void OnAccountGone(AccountGone gone)
    {
        if (gone.Account == LastNamedAccount)
        {
            // Assign its local profiles to it first, so that the code below moves them too.
            AssignLocalProfiles(gone.Account);
            LastNamedAccount = "";
        }
        if (gone.Account == LastAnonymousAccount) LastAnonymousAccount = "";
        screens.Notices.Reassign(gone.Account, gone.MergedInto);
        reports.Reassign(gone.Account, gone.MergedInto);
        deletions.Reassign(gone.Account, gone.MergedInto);
        if (gone.MayExist) archive.Restore(gone.Account);
        else archive.RestoreAllOf(gone.Account);
        foreach (var child in children.Where(child => child.Account == gone.Account).ToArray())
        {
            child.AssignTo(gone.MergedInto, isMoved: gone.MergedInto.Length > 0);
            if (gone.WasNamed || gone.MayBeMerged) child.Keep(new FromDeletedAccount { Account = gone.WasNamed ? gone.Account : "" });
            children.Update(child);
        }
        // The new account may have profiles that the removed one has created although its answer was lost.
        foreach (var child in children.ToArray())
        {
            if (child.Find<UnansweredRequest>() is { } request && request.Account == gone.Account)
                child.Keep(request with { Account = gone.MergedInto, HasNamesake = true });
            else if (child.Find<PlaceholderFor>() is { } placeholder && placeholder.RequestedFrom == gone.Account)
                child.Keep(placeholder with { RequestedFrom = gone.MergedInto });
            else continue;
            children.Update(child);
        }
        // Write the list before the login is deleted. After a power loss in between, the profiles would wait for an account that is gone.
        storages.PersistChanges();
    }

    /// <summary>
    /// Profiles stay in the list when the login of their parent ends, also while an anonymous account is signed in. When the next parent
    /// signs in, they are archived with their saves until that one logs out, or their own account returns.
    /// </summary>
    private void OnUserChanged(IUserInfo? user)
    {
        var hasSwitched = previousAccount.Length > 0 && previousAccount != user?.Id;
        previousAccount = login.CurrentUserId;
        UpdateNamedAccount();
        RestoreForeign();
        if (user is null) return;
        // The login of this anonymous account is lost. It has no password, so nobody can ever sign in to it again.
        if (LastAnonymousAccount is { Length: > 0 } lost && lost != user.Id) login.ReportGone(lost);
        LastAnonymousAccount = login.CurrentUserIsStubUser ? user.Id : "";
        archivesForeign = hasSwitched || !login.CurrentUserIsStubUser;
        ArchiveForeign();
        RestoreOwn();
    }

    private void Store(string key, string value)
    {
        if (value != storage.GetString(key)) storage.SetString(key, value);
    }

    /// <summary>
    /// Assigns local profiles to the previous account if its login has ended, even if that was before the start. Then keeps those that are
    /// still without a parent out of the account of a visitor.
    /// </summary>
    private void UpdateNamedAccount()
    {
        if (LastNamedAccount is { Length: > 0 } last && last != login.CurrentUserId) AssignLocalProfiles(last);
        if (login.HasNamedAccount && !login.IsVisitor) Admit(login.CurrentUserId);
        // After a power loss during the login, only the login itself is stored. So compare the accounts instead of waiting for the event.
        else if (login.HasNamedAccount && LastNamedAccount != login.CurrentUserId) Exclude(login.CurrentUserId);
        LastNamedAccount = login.HasNamedAccount ? login.CurrentUserId : "";
    }

    /// <summary>Makes the profiles without a parent local, and keeps them out of this account unless they come from it.</summary>
    private void Exclude(string account)
    {
        if (LastAnonymousAccount is { Length: > 0 } left) archive.RestoreAllOf(left);
        foreach (var child in WithoutParent.ToArray())
        {
            if (child.Find<FromDeletedAccount>()?.Account == account && !child.IsExcludedFrom(account))
            {
                // The account exists after all, so this is its own child.
                child.Forget<FromDeletedAccount>();
                child.AssignTo(account);
            }
            else
            {
                // Another game may merge the anonymous account into a parent's, which then has the profile.
                if (child.Account.Length > 0) child.Keep(new FromDeletedAccount());
                // This is a copy from an earlier logout. Its former account must not take it for its own child later, and the child may have played on there.
                if (child.Find<FromDeletedAccount>() is { } former && child.IsExcludedFrom(former.Account)) child.LeaveFormerAccount();
                child.AssignTo("");
                child.ExcludeFrom(account);
            }
            children.Update(child);
        }
    }

    /// <summary>Lets an account have the profiles that it did not get at an earlier login.</summary>
    private void Admit(string account)
    {
        foreach (var child in children.Where(child => child.IsExcludedFrom(account)).ToArray())
        {
            child.ExcludeFrom("");
            children.Update(child);
        }
    }

    /// <summary>
    /// Assigns local profiles to the account of the previous parent, although that account does not have them yet. Otherwise, the next family
    /// to log in here would get them.
    /// </summary>
    private void AssignLocalProfiles(string account)
    {
        foreach (var child in children.Where(child => child.Account.Length == 0 && !child.IsExcludedFrom(account)).ToArray())
        {
            child.AssignTo(account, isLocal: true);
            children.Update(child);
        }
    }

    /// <summary>Restores the profiles of the signed-in account. Those that it does not have yet become local, so that they are added there.</summary>
    private void RestoreOwn()
    {
        if (!login.LoggedIn) return;
        archive.Restore(login.CurrentUserId);
        foreach (var child in children.Where(child => child.Account == login.CurrentUserId && child.Find<ProfileAccount>()!.IsLocal).ToArray())
        {
            child.AssignTo("");
            children.Update(child);
        }
    }

    /// <summary>
    /// Restores the archived profiles whose login has ended, so that their children can play while no parent is signed in. After a logout by their own
    /// parent, they stay archived.
    /// </summary>
    private void RestoreForeign()
    {
        if (login.HasNamedAccount) return;
        string[] accounts = [.. archive.All.Select(child => child.Account).Distinct()];
        foreach (var account in accounts.Where(account => account.Length > 0 && !store.HasDeclined(account))) archive.Restore(account);
    }

    /// <summary>Archives a profile that was in play when the account changed, as soon as it has left the game.</summary>
    private void OnSceneLoaded(Scene scene)
    {
        if (scenes.Find(nameof(ProfileContext)) is null) ArchiveForeign();
    }

    private void ArchiveForeign()
    {
        if (!archivesForeign || !login.LoggedIn) return;
        foreach (var child in children.Where(child => child.Account.Length > 0 && child.Account != login.CurrentUserId && !sessions.IsPlaying(child)).ToArray())
            archive.Archive(child);
    }
}
