namespace Pawnhollow.Family;

/// <summary>Lets a parent log in on a page in the browser, or make an account there.</summary>
public sealed class BrowserLogin(Screens screens, LoginDialogs dialogs, FamilyLoginAccessController login, ILoginPages pages, LoginErrorDialog problems,
    InternetGate internet, FamilyProfileEditor editor, Log log, IAnalytics analytics)
{
    /// <summary>In analytics, what happens when a parent wants to log in without a connection.</summary>
    internal const string NoConnection = "Authenticate No Connection Error";

    /// <summary>So long one sees what is about to happen, in seconds.</summary>
    private const double BeforeBrowser = 0.7;

    /// <summary>A browser takes its time to open, in seconds.</summary>
    private const double BeforeCancel = 4;

    /// <summary>Asks again a parent who does not get through. "Not now" leads out, after one look at what an account is good for.</summary>
    public async Task<bool> Open(AuthenticationChoice? wish)
    {
        analytics.LogEvent("Reach Login Screen");
        while (true)
        {
            var choice = wish ?? await Choose(new AuthenticationChoicesDialog(editor.HasLoginEnded), "Authentication Popup Choice");
            if (choice == AuthenticationChoice.Skip) choice = await Choose(new AuthenticationBenefitsDialog(), "Authentication Benefits Popup Choice");
            if (choice == AuthenticationChoice.Skip) return false;
            var way = choice == AuthenticationChoice.Login ? LoginMethod.Browser : LoginMethod.SignUp;
            Tell("Authenticate Popup Choice", "authentication_action", way.Action);
            if (!internet.IsInternetReachable()) analytics.LogEvent(NoConnection);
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
                Correction = () => dialogs.HowToFind(pages.AddressToType),
                Characters = ["queen", "pawn"],
            };
            var (user, failure) = await dialogs.WaitFor(waiting, pendingOperation => login.Login(end => OpenPage(choice, end), way, pendingOperation), () => pages.IsOpen);
            if (user is not null) return true;
            // A parent who does not wait for the last step is in soon.
            if (failure is null && (wish is not null || login.LoggingIn)) return false;
            if (failure is null) continue;
            log.Info($"Nobody is logged in: {failure.GetBaseException().Message}");
            var problem = problems.Explain(failure);
            if (!await screens.Ask(problem) || problem.No is null) return false;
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
        // In analytics, the same answer is spelled in another way for the second question.
        Tell(what, "choice:", question is AuthenticationBenefitsDialog && choice == AuthenticationChoice.Signup ? "SignUp" : $"{choice}");
        return choice;
    }

    private void Tell(string what, string name, string value) => analytics.LogEvent(what, new Dictionary<string, object> { [name] = value });
}
