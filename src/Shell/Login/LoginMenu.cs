using Pawnhollow.Localisation;
using Pawnhollow.Scenes;

namespace Pawnhollow.Shell;

/// <summary>
/// Leads a parent to an account: one that another game here uses, one that he has, or a new one. However it ends, somebody can play on, and
/// until the new account is there the one before stays.
/// </summary>
public sealed class LoginMenu(Screens screens, LoginQuestions questions, FamilyLoginAccessController login, SharedKeystore accounts,
    InternetGate internet, ISyncProfileManager sync, ChildMaker maker, BackendSettings backend, WebRequests web, Browser browser, Links links,
    LocaleManager locales, SpinnerView spinner, Log log, IAnalytics? analytics = null)
{
    /// <summary>Ends with whether an account with a name is signed in.</summary>
    /// <param name="wish">What a parent has asked for already. For a new account nobody greets him with an old one.</param>
    public async Task<bool> Open(AuthenticationChoice? wish = null)
    {
        if (!backend.IsOffline && await internet.EnsureInternetReachable()
            && (wish != AuthenticationChoice.Signup && await UseKnownAccount() || await LogInOnPage(wish))) await FetchChildren();
        return login.LoggedIn && !login.CurrentUserIsStubUser;
    }

    private async Task<bool> UseKnownAccount()
    {
        analytics?.LogEvent("Reach Shared Login");
        foreach (var user in (await accounts.GetUsers()).Users.Where(user => user.Uuid != login.CurrentUserId))
        {
            if (!await screens.Ask(new AccountFound(user))) continue;
            spinner.SetVisible(true, this);
            try
            {
                await login.Login(user);
                return true;
            }
            catch (LoginAccessException exception)
            {
                log.Info($"{user.UserName} can't be used here: {exception.GetBaseException().Message}");
            }
            finally
            {
                spinner.SetVisible(false, this);
            }
        }
        return false;
    }

    /// <summary>Whoever does not get through is asked again. "Not now" leads out, after one look at what an account is good for.</summary>
    private async Task<bool> LogInOnPage(AuthenticationChoice? wish)
    {
        analytics?.LogEvent("Reach Login Screen");
        while (true)
        {
            var choice = wish ?? await screens.Ask(new AuthenticationChoicesDialog());
            if (choice == AuthenticationChoice.Skip) choice = await screens.Ask(new AuthenticationBenefitsDialog());
            if (choice == AuthenticationChoice.Skip) return false;
            if (!await internet.EnsureInternetReachable()) continue;
            var waiting = new Question("login-browser-text") { Title = "login-browser-title", Yes = "cancel", IsWaiting = true, Guests = ["queen", "pawn"] };
            var pages = ManagerOf(choice);
            var (user, failure) = await questions.WaitFor(waiting, token => login.Login(pages.Authenticate, token));
            if (user is not null) return true;
            if (failure is null && wish is not null) return false;
            if (failure is null) continue;
            log.Info($"Nobody is logged in: {failure.GetBaseException().Message}");
            analytics?.LogEvent("Authenticate Error", new Dictionary<string, object> { ["authentication_action"] = NameOf(choice) });
            await screens.Ask(new Question(LoginQuestions.IsOffline(failure) ? "verify_internet_connection" : "generic_error_unexpected_message")
            {
                Title = "login-failed",
                Yes = "retry",
            });
        }
    }

    private static string NameOf(AuthenticationChoice choice) => choice == AuthenticationChoice.Login ? "Log In" : "Create Account";

    /// <summary>The page asks who it is even if the browser remembers somebody, and speaks the language of the game.</summary>
    private OAuthManager ManagerOf(AuthenticationChoice choice)
    {
        var settings = backend.Addresses.Login;
        return new OAuthManager(settings with
        {
            AuthorizationEndpoint = choice == AuthenticationChoice.Signup ? backend.Addresses.Pages.Signup : settings.AuthorizationEndpoint,
            AdditionalAuthorizationParameters = new Dictionary<string, string>
            {
                ["appName"] = Tracking.AppName,
                ["lang"] = locales.CurrentLocaleUI.CultureName,
                ["prompt"] = choice == AuthenticationChoice.Login ? "login" : "",
            },
        }, web, browser, links);
    }

    /// <summary>They are safe wherever they are: what can't be fetched now comes later.</summary>
    private async Task FetchChildren()
    {
        spinner.SetVisible(true, this);
        try
        {
            await sync.Synchronize(catchException: (_, _) => true);
            await maker.JoinAccount();
            analytics?.LogEvent("Authenticate");
        }
        catch (Exception exception) when (exception is BackendExceptionBase or LoginAccessException or SynchronizationException or UnreadableDataException)
        {
            log.Info($"The children of the account come later: {exception.GetBaseException().Message}");
            spinner.SetVisible(false, this);
            await screens.Ask(new Question("cloudstorage_mandatory_synchronization_failed") { Title = "generic_error_unexpected_title" });
        }
        finally
        {
            spinner.SetVisible(false, this);
        }
    }
}
