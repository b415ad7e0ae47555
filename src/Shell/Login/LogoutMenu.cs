namespace Pawnhollow.Shell;

/// <summary>
/// Lets a family leave this computer. Its children go when all that they have is safe in their account. Where that can't be reached, a parent
/// may still go: then what they have stays on the disk, and is there again at the next login.
/// </summary>
public sealed class LogoutMenu(Screens screens, FamilyLoginAccessController login, IProfileManager children, ISyncProfileManager sync, Log log)
{
    /// <summary>Asks first. Ends with whether nobody is signed in any more.</summary>
    public async Task<bool> Open()
    {
        if (!login.LoggedIn) return true;
        Exception? failure = null;
        var question = new Question("logout_dialog_message", login.AccountName)
        {
            Title = "logout",
            Yes = "logout",
            No = "cancel",
            Work = async () => failure = await Try(Leave),
        };
        if (!await screens.Ask(question)) return false;
        while (failure is not null)
        {
            var again = new Question(Problem.TextOf(failure))
            {
                Title = Problem.TitleOf(failure),
                Yes = "retry",
                No = "cancel",
                Work = async () => failure = await Try(Leave),
            };
            if (!await screens.Ask(again)) break;
        }
        if (failure is null) return true;
        var anyway = new Question("force_logout_warning") { Title = "force_logout_title", Yes = "logout_anyways", No = "cancel", IsGrave = true };
        if (!await screens.Ask(anyway)) return false;
        foreach (var child in Mine()) children.Remove(child);
        await login.Logout();
        return true;
    }

    private IProfile[] Mine() => [.. children.Where(child => child.Account == login.CurrentUserId)];

    /// <summary>Nobody goes before all can.</summary>
    private async Task Leave()
    {
        foreach (var child in Mine()) await sync.Synchronize(child);
        foreach (var child in Mine()) await sync.SynchronizedRemove(child);
        await login.Logout();
    }

    private async Task<Exception?> Try(Func<Task> work)
    {
        try
        {
            await work();
            return null;
        }
        // Somebody else may have asked for one of the children just then.
        catch (Exception exception) when (exception is SynchronizationException or LoginAccessException
            or OperationCanceledException and not RoutineStoppedException)
        {
            log.Info($"Nobody has logged out: {exception.GetBaseException().Message}");
            return exception;
        }
    }
}
