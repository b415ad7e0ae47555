namespace Pawnhollow.Family;

/// <summary>Lets children come and go with the account to which they belong.</summary>
public sealed class AccountSwitcher(IProfileManager children, ProfileArchive archive, PendingDeletions deletions, IProfileSessionManager sessions,
    FamilyLoginAccessController login, ProblemReport reports, Screens screens, SceneList scenes, IFullDataStorage storage, BackendSettings backend)
    : IStartable, IDisposable
{
    private readonly string namelessKey = backend.KeyOf("namelessAccount");

    /// <summary>The account that was signed in last; empty when there was none.</summary>
    private string before = "";

    /// <summary>Whether children of other accounts make room for those of the one that is signed in.</summary>
    private bool archivesForeign;

    /// <summary>
    /// The account without a name that was signed in last, if it is not gone. It lies beside the children, since the login itself can be lost: a backup
    /// does not hold it, and another user of the computer can't read it.
    /// </summary>
    private string LastAnonymousAccount
    {
        get => storage.GetString(namelessKey);
        set
        {
            if (value != LastAnonymousAccount) storage.SetString(namelessKey, value);
        }
    }

    public void Start()
    {
        if (login.CurrentUserIsStubUser) LastAnonymousAccount = login.CurrentUserId;
        (before, archivesForeign) = (login.CurrentUserId, !login.CurrentUserIsStubUser);
        login.AccountGone += OnAccountGone;
        login.CurrentUserChanged += OnUserChanged;
        scenes.SceneLoaded += OnSceneLoaded;
    }

    public void Dispose() => scenes.SceneLoaded -= OnSceneLoaded;

    /// <summary>The children of an account that is gone go along with its heir, or live here alone until they join the next one.</summary>
    private void OnAccountGone(AccountGone gone)
    {
        if (gone.Account == LastAnonymousAccount) LastAnonymousAccount = "";
        screens.News.Reassign(gone.Account, gone.MergedInto);
        reports.Reassign(gone.Account, gone.MergedInto);
        deletions.Reassign(gone.Account, gone.MergedInto);
        archive.RestoreAllOf(gone.Account);
        foreach (var child in children.Where(child => child.Account == gone.Account).ToArray())
        {
            if (gone.MergedInto.Length > 0) child.Keep(new ProfileAccount { Id = gone.MergedInto });
            else child.Forget<ProfileAccount>();
            children.Update(child);
        }
    }

    /// <summary>
    /// The children of a parent whose login has ended play on here, also with an account that has no name. They make room for those of the next
    /// parent, and wait for their own with all that they have.
    /// </summary>
    private void OnUserChanged(IUserInfo? user)
    {
        var isLeft = before.Length > 0 && before != user?.Id;
        before = user?.Id ?? "";
        if (user is null) return;
        // No parent could ever sign in there again.
        if (LastAnonymousAccount is { Length: > 0 } lost && lost != user.Id) OnAccountGone(new AccountGone(lost));
        LastAnonymousAccount = login.CurrentUserIsStubUser ? user.Id : "";
        archivesForeign = isLeft || !login.CurrentUserIsStubUser;
        ArchiveForeign();
        archive.Restore(user.Id);
    }

    /// <summary>Lets a child go that played while the account changed, as soon as it comes out of the game.</summary>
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
