using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>Offers the accounts that other games on this computer use, one after the other.</summary>
public sealed class SharedLoginMenu(FamilyLoginAccessController login, LoginStore store, SharedKeystore keystore, AccountOverview overview,
    LoginErrorDialog errorDialog, Screens screens, Log log, IAnalytics analytics)
{
    /// <summary>Offers all shared accounts except the signed-in one, and returns the same as <see cref="Open"/>.</summary>
    public async Task<bool?> OpenOthers(WaitIndicator indicator)
    {
        var others = (await keystore.GetUsers()).Users.Where(user => user.Uuid != login.CurrentUserId);
        return await Open(others, async question => await screens.Ask(question), indicator);
    }

    /// <summary>
    /// Offers accounts one after the other. Returns true if the parent now uses one, false if not, and null if the parent has cancelled the
    /// login: then don't offer another way to log in. A declined account is not offered again at a launch.
    /// </summary>
    /// <param name="ask">
    /// Asks the parent, also whether to try again after an error. Returns null if the game has begun meanwhile; then a notice reports the
    /// error later.
    /// </param>
    /// <param name="indicator">Shown while the parent waits. Null at a launch, because the game begins meanwhile.</param>
    public async Task<bool?> Open(IEnumerable<SharedLoginUser> users, Func<Sheet<bool>, Task<bool?>> ask, WaitIndicator? indicator = null)
    {
        analytics.LogEvent("Reach SharedLogin Screen");
        var isFirst = true;
        foreach (var user in users)
        {
            if (isFirst) analytics.LogEvent("Reach Shared Login");
            isFirst = false;
            if (await ask(new AccountFound(user, overview.HasLoginEnded)) is not { } isWanted) return false;
            analytics.LogEvent(isWanted ? "Shared Authentication Continue" : "Shared Authentication Skip Account");
            if (!isWanted) store.Decline(user.Uuid);
            else if (await LogIn(user, ask, indicator) is not false and var isSignedIn) return isSignedIn;
        }
        if (!isFirst) analytics.LogEvent("Shared Authentication Complete Without Logging In");
        return false;
    }

    private async Task<bool?> LogIn(SharedLoginUser user, Func<Sheet<bool>, Task<bool?>> ask, WaitIndicator? indicator)
    {
        while (true)
        {
            LoginAccessException failure;
            try
            {
                if (indicator is not null) return await indicator.Run(pendingOperation => login.Login(user, pendingOperation)) ? true : null;
                await login.Login(user);
                return true;
            }
            catch (LoginAccessException exception)
            {
                log.Info($"Could not sign in to the shared account {user.Uuid}: {exception.GetBaseException().Message}");
                failure = exception;
            }
            var errorQuestion = errorDialog.Explain(failure);
            var answer = await ask(errorQuestion);
            if (answer is null) screens.Notices.Add(FamilyLoginAccessController.Late);
            if (answer != true || errorQuestion.No is null) return false;
        }
    }
}
