namespace Pawnhollow.Family;

/// <summary>
/// Lets a family leave this computer. Its children go when all that they have is safe in their account. Where that can't be reached, a parent
/// may still go: then what they have stays on the disk, and is there again at the next login.
/// </summary>
public sealed class LogoutMenu(LoginQuestions questions, FamilyLoginAccessController login, IProfileManager children, LeftChildren left, ISyncProfileManager sync)
{
    /// <summary>Asks first. Ends with whether the account is signed out.</summary>
    public async Task<bool> Open()
    {
        if (!login.LoggedIn) return true;
        // The server may end the login on the way. A child who lives on this computer alone has no part in it then either.
        var account = login.CurrentUserId;
        return await questions.LogOut(work => new Question("logout_dialog_message", login.AccountName)
        {
            Title = "logout",
            Yes = "logout",
            No = "cancel",
            Work = work,
        }, token => Leave(account, token), () => LeaveAnyway(account));
    }

    private IProfile[] ChildrenOf(string account) => [.. children.Where(child => child.Account == account)];

    /// <summary>No child goes before all can.</summary>
    private async Task Leave(string account, CancellationToken token)
    {
        try
        {
            // The whole list, since no cloud takes anything of a child that was deleted elsewhere.
            await sync.Synchronize(token);
            if (login.CurrentUserId != account) throw new LoginAccessException("The login has ended, so nobody knows whether all is safe.");
        }
        catch (OperationCanceledException exception) when (exception is not RoutineStoppedException && !token.IsCancellationRequested)
        {
            throw new LoginAccessException("Somebody else has asked for one of the children just then.", exception);
        }
        token.ThrowIfCancellationRequested();
        // From here on nothing holds one of them back: the family leaves whole.
        foreach (var child in ChildrenOf(account)) await sync.LetGo(child);
        if (login.CurrentUserId == account) await login.Logout();
    }

    private async Task LeaveAnyway(string account)
    {
        foreach (var child in ChildrenOf(account)) left.SendAway(child);
        if (login.CurrentUserId == account) await login.Logout();
    }
}
