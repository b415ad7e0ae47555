using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>
/// Lets a parent sign in: to an account that another game on this computer uses, to an existing one, or to a new one. Children can play on
/// however it ends, and the previous account stays signed in until the new login is complete.
/// </summary>
public sealed class LoginMenu(FamilyLoginAccessController login, SharedLoginMenu sharedLogins, BrowserLogin browserLogin,
    AnonymousAccount anonymous, InternetGate internet, AccountProfiles profiles, ChildrenOnlyHere onlyHere, BackendSettings backend,
    WaitIndicator indicator, Screens screens, RoutineScope routineScope, Log log, IAnalytics analytics)
{
    private static Question Incomplete => new("cloudstorage_mandatory_synchronization_failed")
    {
        Title = "generic_error_unexpected_title",
        Yes = "retry",
        No = "Common.NotNow",
    };

    /// <summary>
    /// Lets a parent sign in and fetches the profiles of the account. Returns whether a named account is signed in afterwards.
    /// </summary>
    /// <param name="preselected">What the parent has chosen already. For a new account, the shared ones are not offered.</param>
    /// <param name="isAfterLogout">Whether a parent has just logged out, and another family may log in.</param>
    public async Task<bool> Open(AuthenticationChoice? preselected = null, bool isAfterLogout = false)
    {
        var account = login.CurrentUserId;
        // Cancel the login of the launch, which may still run in the background. If it can't be cancelled any more, wait for it.
        if (!await indicator.Run(_ => login.CancelAttempt())) return false;
        if (!internet.IsInternetReachable()) analytics.LogEvent(BrowserLogin.NoConnection);
        if (backend.HasAccounts && await internet.EnsureInternetReachable() && await LogIn(preselected, isAfterLogout))
        {
            await FetchProfiles();
            await onlyHere.Ask(async question => await screens.Ask(question));
            await screens.Notices.ShowAll(screens);
        }
        else if (login.LoggingIn || login.CurrentUserId != account) _ = routineScope.Run(FetchInBackground);
        return login.HasNamedAccount;
    }

    /// <summary>
    /// Lets another family log in after a logout. First signs in to an anonymous account, so that profiles can be stored even without a login.
    /// Returns whether a named account is signed in afterwards.
    /// </summary>
    public async Task<bool> LogInNextFamily()
    {
        if (!await internet.EnsureInternetReachable(mayQuit: true)) return false;
        try
        {
            return await indicator.Run(token => anonymous.SignIn(token)) && await Open(isAfterLogout: true);
        }
        catch (LoginAccessException exception)
        {
            log.Info($"Could not sign in to an anonymous account. The next launch tries again: {exception.GetBaseException().Message}");
            return false;
        }
    }

    /// <summary>
    /// Fetches the profiles of the account with their progress. Returns what is missing, as <see cref="AccountProfiles.Synchronize"/> does, or null if the
    /// parent stopped waiting.
    /// </summary>
    public async Task<(bool IsOutdated, bool IsIncomplete)?> TryFetchProfiles()
    {
        var result = (IsOutdated: false, IsIncomplete: true);
        try
        {
            if (!await indicator.RunToEnd(async () => result = await profiles.Fetch())) return null;
        }
        catch (ServiceException exception)
        {
            log.Info($"Could not fetch the profiles of the account. The next sync tries again: {exception.GetBaseException().Message}");
        }
        return result;
    }

    /// <summary>
    /// Offers the shared accounts of this computer, then the browser. A parent who stops waiting for the first is not sent to the second.
    /// </summary>
    private async Task<bool> LogIn(AuthenticationChoice? preselected, bool isAfterLogout)
    {
        var isSignedIn = preselected == AuthenticationChoice.Signup ? false : await sharedLogins.OpenOthers(indicator);
        return isSignedIn == true || isSignedIn == false && await browserLogin.Open(preselected, isAfterLogout);
    }

    /// <summary>Fetches the profiles after a login that the parent did not wait for.</summary>
    private async Task FetchInBackground()
    {
        await Until(() => !login.LoggingIn);
        try
        {
            if (login.HasNamedAccount) await profiles.Fetch();
        }
        catch (ServiceException exception)
        {
            log.Info($"Could not fetch the profiles of the account. The next sync tries again: {exception.GetBaseException().Message}");
        }
    }

    /// <summary>Fetches the profiles, and offers to try again after an error. The parent may also leave the rest to a later sync.</summary>
    private async Task FetchProfiles()
    {
        while (await TryFetchProfiles() is { } result && result is not (false, false))
        {
            var message = result.IsOutdated ? new Question("cloudstorage_outdated_client_popup_message") : Incomplete;
            if (!await screens.Ask(message) || message.No is null) return;
        }
    }
}
