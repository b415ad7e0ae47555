using Pawnhollow.Scenes;

namespace Pawnhollow.Family;

/// <summary>Lets a parent sign in or create an account on a page in the browser.</summary>
public sealed class BrowserLogin(Screens screens, LoginDialogs dialogs, FamilyLoginAccessController login, ILoginPages pages, LoginErrorDialog errorDialog,
    InternetGate internet, AccountOverview overview, IFamilyService service, LoginStore store, WaitIndicator indicator, Log log, IAnalytics analytics)
{
    /// <summary>Analytics event: a parent wants to sign in without an internet connection.</summary>
    internal const string NoConnection = "Authenticate No Connection Error";

    /// <summary>Time to read the dialog before the browser covers it, in seconds.</summary>
    private const double BrowserDelay = 0.7;

    /// <summary>How often the service is asked whether an account is new, and the seconds between two attempts.</summary>
    private const int MaxAttempts = 3;
    private const double RetryDelay = 1;

    /// <summary>Time before the dialog offers to cancel, in seconds, because a browser opens slowly.</summary>
    private const double CancelDelay = 4;

    /// <summary>
    /// Asks how to sign in, and again after each failure, until the parent is signed in (true) or gives up (false). "Not now" first shows
    /// the benefits of an account.
    /// </summary>
    /// <param name="isAfterLogout">Whether a parent has just logged out.</param>
    /// <param name="takeAlong">Asked before a parent signs in to an existing account.</param>
    public async Task<bool> Open(AuthenticationChoice? preselected, bool isAfterLogout, TakeAlongQuestion takeAlong)
    {
        analytics.LogEvent("Reach Login Screen");
        while (true)
        {
            var reason = isAfterLogout ? LoginReason.LoggedOut : overview.HasLoginEnded ? LoginReason.LoginEnded : LoginReason.NoAccount;
            var choice = preselected ?? await Choose(new AuthenticationChoicesDialog(reason), "Authentication Popup Choice");
            // A family whose login has ended knows the benefits.
            if (choice == AuthenticationChoice.Skip && reason != LoginReason.LoginEnded)
                choice = await Choose(new AuthenticationBenefitsDialog(), "Authentication Benefits Popup Choice");
            if (choice == AuthenticationChoice.Skip) return false;
            var method = choice == AuthenticationChoice.Login ? LoginMethod.Browser : LoginMethod.SignUp;
            LogEvent("Authenticate Popup Choice", "authentication_action", method.Action);
            if (!internet.IsInternetReachable()) analytics.LogEvent(NoConnection);
            if (!await internet.EnsureInternetReachable())
            {
                if (preselected is not null) return false;
                continue;
            }
            if (choice == AuthenticationChoice.Login && !await takeAlong.Ask(async question => await screens.Ask(question))) return false;
            var waiting = new Question("Login.Browser.Message")
            {
                Title = "Login.Browser.Title",
                Yes = "cancel",
                IsWaiting = true,
                AnswersDelay = CancelDelay,
                Correction = () => dialogs.GetAddressText(pages.AddressToType),
                Characters = ["queen", "pawn"],
            };
            var (user, failure) = await dialogs.WaitFor(waiting,
                pendingOperation => login.Login(cancellation => OpenPage(choice, takeAlong, cancellation), method, pendingOperation,
                    () => takeAlong.IsVisitor), () => pages.IsOpen);
            if (user is not null)
            {
                if (takeAlong.IsPostponed) await AskAfterLogin(takeAlong, method);
                return true;
            }
            // The parent has cancelled. Don't ask again if the choice was preselected, or if the login completes in the background, because its
            // last step can't be cancelled.
            if (failure is null && (preselected is not null || login.LoggingIn)) return false;
            if (failure is null) continue;
            log.Info($"The login in the browser failed: {failure.GetBaseException().Message}");
            var errorQuestion = errorDialog.Explain(failure);
            if (!await screens.Ask(errorQuestion) || errorQuestion.No is null) return false;
        }
    }

    private async Task<AuthorizationToken> OpenPage(AuthenticationChoice choice, TakeAlongQuestion takeAlong, CancellationToken token)
    {
        await RealSeconds(BrowserDelay, token);
        var authToken = await pages.Open(choice, takeAlong.IsVisitor, token);
        // The page for a new account may also sign in to an existing one, perhaps that of a visitor.
        var account = JwtTokenDecoder.ExtractUserIdFromToken(authToken.AccessToken) ?? "";
        var mustAsk = choice == AuthenticationChoice.Signup
            ? takeAlong.ConcernsNewAccount || store.HasDeclined(account) || await HasProfiles(authToken, token)
            // A slow server may have brought back children meanwhile, whose account was deleted.
            : !takeAlong.IsAnswered;
        if (mustAsk) await takeAlong.Postpone();
        return authToken;
    }

    /// <summary>
    /// Returns whether the account has profiles already. Returns true if the service does not answer after several attempts: the caller then asks the
    /// parent.
    /// </summary>
    private async Task<bool> HasProfiles(AuthorizationToken authToken, CancellationToken token)
    {
        for (var attempt = 1; attempt <= MaxAttempts; attempt++)
        {
            try
            {
                return await service.HasProfiles(authToken, token);
            }
            catch (ServiceException exception)
            {
                log.Info($"Could not find out whether the account is new, attempt {attempt}: {exception.GetBaseException().Message}");
                await RealSeconds(RetryDelay, token);
            }
        }
        return true;
    }

    /// <summary>Asks whether the children come along into the account. If so, signs in to it once more, which moves them there.</summary>
    private async Task AskAfterLogin(TakeAlongQuestion takeAlong, LoginMethod method)
    {
        if (!await takeAlong.Ask(async question => await screens.Ask(question), login.AccountName) || takeAlong.IsVisitor) return;
        while (login.AuthorizationToken is { } authToken)
        {
            try
            {
                await indicator.Run(pendingOperation => login.Login(_ => Task.FromResult(authToken), method, pendingOperation));
                return;
            }
            catch (LoginAccessException exception)
            {
                log.Info($"The children could not be moved into the account, and stay here: {exception.GetBaseException().Message}");
                var retry = new Question("Login.TakeAlong.Failed") { Title = "generic_error_unexpected_title", Yes = "retry", No = "Common.NotNow" };
                if (!await screens.Ask(retry)) return;
            }
        }
    }

    private async Task<AuthenticationChoice> Choose(Sheet<AuthenticationChoice> question, string eventName)
    {
        var choice = await screens.Ask(question);
        // Analytics spells this answer differently in the second dialog.
        LogEvent(eventName, "choice:",
            question is AuthenticationBenefitsDialog && choice == AuthenticationChoice.Signup ? "SignUp" : $"{choice}");
        return choice;
    }

    private void LogEvent(string eventName, string name, string value) => analytics.LogEvent(eventName, new Dictionary<string, object> { [name] = value });
}
