using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>
/// Leads a parent to an account: one that another game here uses, one that he has, or a new one. However it ends, somebody can play on, and
/// until the new account is there the one before stays.
/// </summary>
public sealed class LoginMenu(Screens screens, LoginQuestions questions, FamilyLoginAccessController login, LoginPages pages,
    SharedLoginMenu known, SharedKeystore accounts, InternetGate internet, AccountChildren children, BackendSettings backend,
    WaitingSign waiting, Log log, IAnalytics? analytics = null)
{
    /// <summary>So long one sees what is about to happen, in seconds.</summary>
    private const double BeforeBrowser = 0.7;

    /// <summary>A browser takes its time to open, in seconds.</summary>
    private const double BeforeCancel = 4;

    /// <summary>Whether an account with a name is signed in.</summary>
    public bool HasAccount => !backend.IsOffline && login.LoggedIn && !login.CurrentUserIsStubUser;

    private static Question Incomplete => new("cloudstorage_mandatory_synchronization_failed") { Title = "generic_error_unexpected_title" };

    /// <summary>Ends with whether an account with a name is signed in.</summary>
    /// <param name="wish">What a parent has asked for already. For a new account nobody greets him with an old one.</param>
    public async Task<bool> Open(AuthenticationChoice? wish = null)
    {
        // A start may still wait for a slow server behind the game, and one that is nearly done is not given up.
        if (!await waiting.For(_ => login.CancelAttempt())) return false;
        if (!backend.IsOffline && await internet.EnsureInternetReachable()
            && (wish != AuthenticationChoice.Signup && await UseKnownAccount() || await LogInOnPage(wish))) await FetchChildren();
        return HasAccount;
    }

    private async Task<bool> UseKnownAccount()
    {
        analytics?.LogEvent("Reach SharedLogin Screen");
        var others = (await accounts.GetUsers()).Users.Where(user => user.Uuid != login.CurrentUserId);
        return await known.Open(others, async question => await screens.Ask(question), waiting);
    }

    /// <summary>Whoever does not get through is asked again. "Not now" leads out, after one look at what an account is good for.</summary>
    private async Task<bool> LogInOnPage(AuthenticationChoice? wish)
    {
        analytics?.LogEvent("Reach Login Screen");
        while (true)
        {
            var choice = wish ?? await Choose(new AuthenticationChoicesDialog(), "Authentication Popup Choice");
            if (choice == AuthenticationChoice.Skip) choice = await Choose(new AuthenticationBenefitsDialog(), "Authentication Benefits Popup Choice");
            if (choice == AuthenticationChoice.Skip) return false;
            var way = choice == AuthenticationChoice.Login ? LoginWay.Browser : LoginWay.SignUp;
            Tell("Authenticate Popup Choice", "authentication_action", way.Action);
            if (!internet.IsInternetReachable()) analytics?.LogEvent("Authenticate No Connection Error");
            if (!await internet.EnsureInternetReachable())
            {
                if (wish is not null) return false;
                continue;
            }
            var waiting = new Question("login-browser-text")
            {
                Title = "login-browser-title",
                Yes = "cancel",
                IsWaiting = true,
                AnswersAfter = BeforeCancel,
                DetailLater = () => questions.HowToFind(pages.AddressToType),
                Guests = ["queen", "pawn"],
            };
            var (user, failure) = await questions.WaitFor(waiting, token => login.Login(end => OpenPage(choice, end), way, token));
            if (user is not null) return true;
            if (failure is null && wish is not null) return false;
            if (failure is null) continue;
            log.Info($"Nobody is logged in: {failure.GetBaseException().Message}");
            await screens.Ask(new Question(Problem.TextOf(failure))
            {
                Title = "login-failed",
                Yes = "retry",
                Guests = ["queen", "pawn"],
            });
        }
    }

    private async Task<AuthorizationToken> OpenPage(AuthenticationChoice choice, CancellationToken token)
    {
        await RealSeconds(BeforeBrowser, token);
        return await pages.Open(choice, token);
    }

    private async Task<AuthenticationChoice> Choose(Sheet<AuthenticationChoice> question, string what)
    {
        var choice = await screens.Ask(question);
        // Those who count know the second answer by another spelling.
        Tell(what, "choice:", question is AuthenticationBenefitsDialog && choice == AuthenticationChoice.Signup ? "SignUp" : $"{choice}");
        return choice;
    }

    private void Tell(string what, string name, string value) => analytics?.LogEvent(what, new Dictionary<string, object> { [name] = value });

    /// <summary>They are safe wherever they are: what can't be fetched now, or is not waited for, comes later.</summary>
    private async Task FetchChildren()
    {
        Question? message = null;
        try
        {
            if (await waiting.For(_ => children.Fetch()))
                message = children.IsOutdated ? new Question("cloudstorage_outdated_client_popup_message") : children.IsIncomplete ? Incomplete : null;
        }
        catch (ServiceException exception)
        {
            log.Info($"The children of the account come later: {exception.GetBaseException().Message}");
            message = Incomplete;
        }
        if (message is not null) await screens.Ask(message);
    }
}
