namespace Pawnhollow.Family;

/// <summary>Lets a parent sign in or create an account on a page in the browser.</summary>
public sealed class BrowserLogin(Screens screens, LoginDialogs dialogs, FamilyLoginAccessController login, ILoginPages pages, LoginErrorDialog errorDialog,
    InternetGate internet, AccountOverview overview, Log log, IAnalytics analytics)
{
    /// <summary>Analytics event: a parent wants to sign in without an internet connection.</summary>
    internal const string NoConnection = "Authenticate No Connection Error";

    /// <summary>Time to read the dialog before the browser covers it, in seconds.</summary>
    private const double BrowserDelay = 0.7;

    /// <summary>Time before the dialog offers to cancel, in seconds, because a browser opens slowly.</summary>
    private const double CancelDelay = 4;

    /// <summary>
    /// Asks how to sign in, and again after each failure, until the parent is signed in (true) or gives up (false). "Not now" first shows
    /// the benefits of an account, unless the parent had one here.
    /// </summary>
    /// <param name="isAfterLogout">Whether a parent has just logged out.</param>
    public async Task<bool> Open(AuthenticationChoice? preselected, bool isAfterLogout)
    {
        analytics.LogEvent("Reach Login Screen");
        while (true)
        {
            var reason = isAfterLogout ? LoginReason.LoggedOut : overview.HasLoginEnded ? LoginReason.LoginEnded : LoginReason.NoAccount;
            var choice = preselected ?? await Choose(new AuthenticationChoicesDialog(reason), "Authentication Popup Choice");
            // A parent who had an account knows the benefits.
            if (choice == AuthenticationChoice.Skip && reason == LoginReason.NoAccount)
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
                pendingOperation => login.Login(cancellation => OpenPage(choice, cancellation), method, pendingOperation), () => pages.IsOpen);
            if (user is not null) return true;
            // The parent has cancelled. Don't ask again if the choice was preselected, or if the login completes in the background, because its
            // last step can't be cancelled.
            if (failure is null && (preselected is not null || login.LoggingIn)) return false;
            if (failure is null) continue;
            log.Info($"The login in the browser failed: {failure.GetBaseException().Message}");
            var errorQuestion = errorDialog.Explain(failure);
            if (!await screens.Ask(errorQuestion) || errorQuestion.No is null) return false;
        }
    }

    private async Task<AuthorizationToken> OpenPage(AuthenticationChoice choice, CancellationToken token)
    {
        await RealSeconds(BrowserDelay, token);
        return await pages.Open(choice, token);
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
