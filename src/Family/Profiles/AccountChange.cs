namespace Pawnhollow.Family;

/// <summary>Lets children come and go with the account to which they belong.</summary>
public sealed class AccountChange(IProfileManager children, LeftChildren left, DeletedChildren deleted, IProfileSessionManager sessions,
    FamilyLoginAccessController login, ProblemReport reports, Screens screens, SceneList scenes, IFullDataStorage storage, BackendSettings backend)
    : IStarted, IDisposable
{
    private readonly string namelessKey = backend.KeyOf("namelessAccount");

    /// <summary>The account that was signed in last; empty when there was none.</summary>
    private string before = "";

    /// <summary>Whether children of other accounts make room for those of the one that is signed in.</summary>
    private bool isTaken;

    /// <summary>
    /// The account without a name that was signed in last, if it is not gone. It lies beside the children, since the login itself can be lost: a backup
    /// does not hold it, and another user of the computer can't read it.
    /// </summary>
    private string Nameless
    {
        get => storage.GetString(namelessKey);
        set
        {
            if (value != Nameless) storage.SetString(namelessKey, value);
        }
    }

    public void Started()
    {
        if (login.CurrentUserIsStubUser) Nameless = login.CurrentUserId;
        (before, isTaken) = (login.CurrentUserId, !login.CurrentUserIsStubUser);
        login.AccountGone += Release;
        login.CurrentUserChanged += Change;
        scenes.SceneLoaded += Look;
    }

    public void Dispose() => scenes.SceneLoaded -= Look;

    /// <summary>The children of an account that is gone go along with its heir, or live here alone until they join the next one.</summary>
    private void Release(AccountGone gone)
    {
        if (gone.Account == Nameless) Nameless = "";
        screens.News.HandOn(gone.Account, gone.Heir);
        reports.HandOn(gone.Account, gone.Heir);
        deleted.HandOn(gone.Account, gone.Heir);
        left.Release(gone.Account);
        foreach (var child in children.Where(child => child.Account == gone.Account).ToArray())
        {
            if (gone.Heir.Length > 0) child.Keep(new ProfileAccount { Id = gone.Heir });
            else child.Forget<ProfileAccount>();
            children.Update(child);
        }
    }

    /// <summary>
    /// The children of a parent whose login has ended play on here, also with an account that has no name. They make room for those of the next
    /// parent, and wait for their own with all that they have.
    /// </summary>
    private void Change(IUserInfo? user)
    {
        var isLeft = before.Length > 0 && before != user?.Id;
        before = user?.Id ?? "";
        if (user is null) return;
        // No parent could ever sign in there again.
        if (Nameless is { Length: > 0 } lost && lost != user.Id) Release(new AccountGone(lost));
        Nameless = login.CurrentUserIsStubUser ? user.Id : "";
        isTaken = isLeft || !login.CurrentUserIsStubUser;
        MakeRoom();
        left.BringBack(user.Id);
    }

    /// <summary>Lets a child go that played while the account changed, as soon as it comes out of the game.</summary>
    private void Look(Scene scene)
    {
        if (scenes.Find(nameof(ProfileContext)) is null) MakeRoom();
    }

    private void MakeRoom()
    {
        if (!isTaken || !login.LoggedIn) return;
        foreach (var child in children.Where(child => child.Account.Length > 0 && child.Account != login.CurrentUserId && !sessions.IsPlaying(child)).ToArray())
            left.SendAway(child);
    }
}
