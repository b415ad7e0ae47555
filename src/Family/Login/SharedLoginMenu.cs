using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>Greets accounts that other games on this computer use, one after the other.</summary>
public sealed class SharedLoginMenu(FamilyLoginAccessController login, LoginStore store, SharedKeystore accounts, LoginErrorDialog problems, Screens screens,
    Log log, IAnalytics analytics)
{
    /// <summary>Offers a parent all accounts of this computer but the one that is signed in. Ends with whether one of them is used now; null when he has given up waiting for it.</summary>
    public async Task<bool?> OpenOthers(WaitIndicator indicator)
    {
        var others = (await accounts.GetUsers()).Users.Where(user => user.Uuid != login.CurrentUserId);
        return await Open(others, async question => await screens.Ask(question), indicator);
    }

    /// <summary>
    /// Ends with whether the parent goes on with one of them; null when he has given up waiting for it. One that he does not want is not offered
    /// again at a start.
    /// </summary>
    /// <param name="users">Those who may be greeted.</param>
    /// <param name="ask">Asks him, also whether to try again what has failed; null when the parent can't answer any more. Then he hears of it later.</param>
    /// <param name="indicator">Is shown while he waits. At a start he does not: there the game begins meanwhile.</param>
    public async Task<bool?> Open(IEnumerable<SharedLoginUser> users, Func<Sheet<bool>, Task<bool?>> ask, WaitIndicator? indicator = null)
    {
        analytics.LogEvent("Reach SharedLogin Screen");
        var isFirst = true;
        foreach (var user in users)
        {
            if (isFirst) analytics.LogEvent("Reach Shared Login");
            isFirst = false;
            if (await ask(new AccountFound(user)) is not { } isWanted) return false;
            analytics.LogEvent(isWanted ? "Shared Authentication Continue" : "Shared Authentication Skip Account");
            if (!isWanted) store.Decline(user.Uuid);
            else if (await LogIn(user, ask, indicator) is not false and var isIn) return isIn;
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
                log.Info($"The account {user.Uuid} can't be used here: {exception.GetBaseException().Message}");
                failure = exception;
            }
            var problem = problems.Explain(failure);
            var answer = await ask(problem);
            if (answer is null) screens.News.Add(FamilyLoginAccessController.Late);
            if (answer != true || problem.No is null) return false;
        }
    }
}
