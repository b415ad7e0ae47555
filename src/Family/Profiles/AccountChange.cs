namespace Pawnhollow.Family;

/// <summary>Lets children come and go with the account to which they belong.</summary>
public sealed class AccountChange(
    IProfileManager children, LeftChildren left, IProfileSessionManager sessions, FamilyLoginAccessController login) : IStarted
{
    /// <summary>The account that was signed in last; empty when there was none.</summary>
    private string before = "";

    public void Started()
    {
        before = login.CurrentUserId;
        login.OnAccountGone += Release;
        login.OnCurrentUserChanged += Change;
    }

    /// <summary>The children of an account that is gone go along with its heir, or live here alone until they join the next one.</summary>
    private void Release(AccountGone gone)
    {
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
        if (isLeft || !login.CurrentUserIsStubUser)
        {
            foreach (var child in children.Where(child => child.Account.Length > 0 && child.Account != user.Id && !sessions.IsPlaying(child)).ToArray())
                left.SendAway(child);
        }
        left.BringBack(user.Id);
    }
}
