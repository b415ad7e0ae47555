namespace Pawnhollow.Family;

/// <summary>
/// Makes sure at the launch that an account is signed in: the previous one, the one that a link names, one that another game here uses, or
/// a new anonymous one.
/// </summary>
public sealed class LaunchLogin(FamilyLoginAccessController login, LoginStore store, SharedKeystore keystore, SharedLoginMenu menu, LaunchLink link,
    LaunchQuestions questions, AnonymousAccount account, Screens screens, RoutineScope routineScope, Log log, LaunchSettings settings)
{
    private readonly HashSet<string> offered = [];

    /// <summary>Id of the account that was signed in when the launch began.</summary>
    private string initialAccount = "";

    /// <summary>
    /// Whether another account may replace the current profiles at any moment. Until that is clear, no child starts to play.
    /// </summary>
    public bool IsChanging { get; private set; }

    /// <summary>
    /// Remembers the current account. Also stores its device secret for other games, if an older version has not done so.
    /// </summary>
    public void Begin()
    {
        initialAccount = login.CurrentUserId;
        var data = store.Data;
        if (!login.LoggedIn || data.DeviceSecret.Length > 0 || string.IsNullOrWhiteSpace(data.Token.DeviceSecret)) return;
        // Without the secret, no other game could sign in to the account.
        (data.DeviceSecret, data.IdToken) = (data.Token.DeviceSecret, data.Token.IdToken);
        store.Save();
    }

    /// <summary>Signs in to an account if one is available.</summary>
    public async Task Verify()
    {
        var sharedUsers = await keystore.GetUsers();
        await FollowLink(sharedUsers);
        if (!login.LoggedIn || login.CurrentUserIsStubUser) await OfferSharedAccounts(sharedUsers);
        if (login.LoggedIn) return;
        await Try(() => account.SignIn());
    }

    /// <summary>Refreshes an expired token. If the server refuses that, another account is tried.</summary>
    public async Task VerifyToken()
    {
        if (!login.LoggedIn || !login.TokenExpired) return;
        try
        {
            await login.RefreshToken();
        }
        catch (LoginAccessException exception) when (exception.IsRefused)
        {
            await Verify();
        }
    }

    /// <summary>
    /// Fetches the user data of the account, unless it has signed in during this launch. If its login has ended, another account is tried.
    /// </summary>
    public async Task Refresh()
    {
        if (login.CurrentUserId != initialAccount) return;
        await Try(() => login.RefreshUser());
        if (!login.LoggedIn) await Verify();
    }

    /// <summary>
    /// Signs in to the account that the link of another game names, if it is on this computer. Asks before it changes the account.
    /// </summary>
    private async Task FollowLink(SharedLoginUsersList sharedUsers)
    {
        if (link.UserId is not { } id || id == login.CurrentUserId) return;
        if (sharedUsers.All.FirstOrDefault(user => user.Uuid == id) is not { } linkedUser)
        {
            log.Info("The link names an account that is not on this computer.");
            return;
        }
        // An anonymous account counts as none, because its profiles move along.
        var previousAccount = login.CurrentUserIsStubUser ? "" : login.CurrentUserId;
        var question = new Question(previousAccount.Length > 0 ? "Account.Leave" : "Account.Change", linkedUser.UserName)
        {
            No = "cancel",
            Yes = "ok",
            Characters = ["queen", "pawn"],
        };
        if (login.LoggedIn && await questions.Ask(question) != true) return;
        // The current profiles leave with their account, as after a logout. Only an adult may decide that.
        if (previousAccount.Length > 0 && await questions.Ask(new YearOfBirthGate()) != true) return;
        var failure = previousAccount.Length == 0 ? await Try(() => login.Login(linkedUser)) : await SwitchTo(linkedUser);
        // If the game has begun meanwhile, show a notice to the next adult.
        if (failure is not null && login.LoggedIn && await questions.Ask(ErrorDialogs.Explain(failure)) is null) screens.Notices.Add(FamilyLoginAccessController.Late);
    }

    /// <summary>
    /// Signs in to a shared account and returns the error, if any. Children wait for this, so a login without an answer is cancelled, and
    /// they play with the previous account.
    /// </summary>
    private async Task<Exception?> SwitchTo(SharedLoginUser linkedUser)
    {
        Exception? failure = null;
        IsChanging = true;
        try
        {
            var change = routineScope.Run(LogIn);
            if (!await Until(() => !change.IsRunning, settings.Timeout)) await login.CancelAttempt();
            await change;
            if (failure is OperationCanceledException) failure = new TimeoutException("The login has not completed in time.", failure);
        }
        finally
        {
            IsChanging = false;
        }
        return failure;

        async Task LogIn()
        {
            try
            {
                await login.Login(linkedUser);
            }
            catch (Exception exception) when (exception is LoginAccessException or OperationCanceledException)
            {
                log.Info($"Could not change the account, so the previous one stays: {exception.GetBaseException().Message}");
                failure = exception;
            }
        }
    }

    /// <summary>Offers the accounts of other games on this computer, one after the other. Each is offered only once.</summary>
    private async Task OfferSharedAccounts(SharedLoginUsersList sharedUsers)
    {
        // The anonymous account has got a name in another game, so no question is needed.
        if (sharedUsers.Users.Find(user => user.Uuid == login.CurrentUserId) is { } namedUser
            && await Try(() => login.Login(namedUser)) is null) return;
        // The link has named an account already, so don't offer others.
        if (login.LoggedIn && link.UserId is not null) return;
        var others = sharedUsers.Users.FindAll(user => !store.HasDeclined(user.Uuid) && !offered.Contains(user.Uuid));
        if (others.Count > 0 && questions.IsInFront) await menu.Open(others.Where(user => offered.Add(user.Uuid)), questions.Ask);
    }

    /// <summary>Runs a login step. Returns its error, or null if there was none.</summary>
    private async Task<Exception?> Try(Func<Task> work)
    {
        try
        {
            await work();
            return null;
        }
        catch (LoginAccessException exception)
        {
            log.Info($"{exception.Message}: {exception.GetBaseException().Message}");
            return exception;
        }
    }
}
