using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>
/// Leads a parent to an account: one that another game here uses, one that he has, or a new one. However it ends, the children can play on, and
/// until the new account is there the one before stays.
/// </summary>
public sealed class LoginMenu(FamilyLoginAccessController login, SharedLoginMenu known, BrowserLogin page, InternetGate internet,
    AccountProfiles profiles, BackendSettings backend, WaitIndicator indicator, Screens screens, RoutineScope routineScope, Log log, IAnalytics analytics)
{
    /// <summary>Whether an account with a name is signed in.</summary>
    public bool HasAccount => backend.HasAccounts && login.LoggedIn && !login.CurrentUserIsStubUser;

    private static Question Incomplete => new("cloudstorage_mandatory_synchronization_failed")
    {
        Title = "generic_error_unexpected_title",
        Yes = "retry",
        No = "not-now",
    };

    /// <summary>Ends with whether an account with a name is signed in.</summary>
    /// <param name="wish">What a parent has asked for already. For a new account he is not greeted with an old one.</param>
    public async Task<bool> Open(AuthenticationChoice? wish = null)
    {
        var account = login.CurrentUserId;
        // A start may still wait for a slow server behind the game, and one that is nearly done is not given up.
        if (!await indicator.Run(_ => login.CancelAttempt())) return false;
        if (!internet.IsInternetReachable()) analytics.LogEvent(BrowserLogin.NoConnection);
        if (backend.HasAccounts && await internet.EnsureInternetReachable() && await LogIn(wish)) await FetchChildren();
        else if (login.LoggingIn || login.CurrentUserId != account) _ = routineScope.Run(FetchLater);
        return HasAccount;
    }

    /// <summary>
    /// Lets a parent use an account of this computer, or one of a page. One who has given up the first way is not led into the second.
    /// </summary>
    private async Task<bool> LogIn(AuthenticationChoice? wish)
    {
        var isIn = wish == AuthenticationChoice.Signup ? false : await known.OpenOthers(indicator);
        return isIn == true || isIn == false && await page.Open(wish);
    }

    /// <summary>Fetches the children of an account that was signed in after the parent had given up waiting.</summary>
    private async Task FetchLater()
    {
        await Until(() => !login.LoggingIn);
        try
        {
            if (HasAccount) await profiles.Fetch();
        }
        catch (ServiceException exception)
        {
            log.Info($"The children of the account come later: {exception.GetBaseException().Message}");
        }
    }

    /// <summary>
    /// Fetches the children of the account. They are safe wherever they are: what can't be fetched now, or is not waited for, comes later.
    /// </summary>
    private async Task FetchChildren()
    {
        while (await TryToFetchChildren() is { } message)
        {
            if (!await screens.Ask(message) || message.No is null) return;
        }
    }

    /// <summary>Gives what the parent has to hear about it, if anything.</summary>
    private async Task<Question?> TryToFetchChildren()
    {
        try
        {
            if (!await indicator.RunToEnd(profiles.Fetch)) return null;
            return profiles.IsOutdated ? new Question("cloudstorage_outdated_client_popup_message") : profiles.IsIncomplete ? Incomplete : null;
        }
        catch (ServiceException exception)
        {
            log.Info($"The children of the account come later: {exception.GetBaseException().Message}");
            return Incomplete;
        }
    }
}
