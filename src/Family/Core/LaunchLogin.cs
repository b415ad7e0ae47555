namespace Pawnhollow.Family;

/// <summary>
/// Makes sure at the start that an account is signed in: the one of the last time, one to which a link leads, one that another game here uses,
/// or a new one without a name.
/// </summary>
public sealed class LaunchLogin(FamilyLoginAccessController login, LoginStore store, SharedKeystore accounts, SharedLoginMenu menu, LaunchLink link,
    LaunchQuestions questions, AnonymousAccount account, Screens screens, RoutineScope routineScope, Log log, LaunchSettings settings)
{
    private readonly HashSet<string> refused = [];

    /// <summary>Who was signed in when the start began.</summary>
    private string atStart = "";

    /// <summary>Whether the children that are here may have to go in a moment. Until that is clear no child begins to play.</summary>
    public bool IsChanging { get; private set; }

    /// <summary>Notes who is signed in, and what an older game has not told the others on this computer.</summary>
    public void Begin()
    {
        atStart = login.CurrentUserId;
        var data = store.Data;
        if (!login.LoggedIn || data.DeviceSecret.Length > 0 || string.IsNullOrWhiteSpace(data.Token.DeviceSecret)) return;
        // Without it no other game could greet the account.
        (data.DeviceSecret, data.IdToken) = (data.Token.DeviceSecret, data.Token.IdToken);
        store.Save();
    }

    /// <summary>Signs in an account if one can be had.</summary>
    public async Task Verify()
    {
        var known = await accounts.GetUsers();
        await FollowLink(known);
        if (!login.LoggedIn || login.CurrentUserIsStubUser) await GreetAccounts(known);
        if (login.LoggedIn) return;
        await Try(() => account.SignIn());
    }

    /// <summary>Renews a token that has run out. When the server refuses that, another account is looked for.</summary>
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

    /// <summary>Asks who the account is, unless it has just come in and has told that. Is it gone, another account is looked for.</summary>
    public async Task Refresh()
    {
        if (login.CurrentUserId != atStart) return;
        await Try(() => login.RefreshUser());
        if (!login.LoggedIn) await Verify();
    }

    /// <summary>A game that sends a child here may say which account, if it is on this computer. Changing the account is asked.</summary>
    private async Task FollowLink(SharedLoginUsersList known)
    {
        if (link.UserId is not { } id || id == login.CurrentUserId) return;
        if (known.All.FirstOrDefault(user => user.Uuid == id) is not { } wanted)
        {
            log.Info("The link names an account that is not on this computer.");
            return;
        }
        // The children of a family without a name come along.
        var before = login.CurrentUserIsStubUser ? "" : login.CurrentUserId;
        var question = new Question(before.Length > 0 ? "leave-account" : "change-account", wanted.UserName)
        {
            No = "cancel",
            Yes = "ok",
            Characters = ["queen", "pawn"],
        };
        if (login.LoggedIn && await questions.Ask(question) != true) return;
        // As when they leave with a parent who logs out, no child decides that.
        if (before.Length > 0 && await questions.Ask(new YearOfBirthGate()) != true) return;
        var failure = before.Length == 0 ? await Try(() => login.Login(wanted)) : await ChangeTo(wanted);
        // Where the game has begun meanwhile, the next grown-up hears of it.
        if (failure is not null && login.LoggedIn && await questions.Ask(ErrorDialogs.Explain(failure)) is null) screens.News.Add(FamilyLoginAccessController.Late);
    }

    /// <summary>Gives what stood in the way. Children wait for that, so a server that keeps silent is given up, and they play as before.</summary>
    private async Task<Exception?> ChangeTo(SharedLoginUser wanted)
    {
        Exception? failure = null;
        IsChanging = true;
        try
        {
            var change = routineScope.Run(LogIn);
            if (!await Until(() => !change.IsRunning, settings.Timeout)) await login.CancelAttempt();
            await change;
            if (failure is OperationCanceledException) failure = new TimeoutException("The account has not answered in time.", failure);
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
                await login.Login(wanted);
            }
            catch (Exception exception) when (exception is LoginAccessException or OperationCanceledException)
            {
                log.Info($"The account stays the one before: {exception.GetBaseException().Message}");
                failure = exception;
            }
        }
    }

    /// <summary>Accounts that other games here have signed in, one after the other. A family that plays already is asked once.</summary>
    private async Task GreetAccounts(SharedLoginUsersList known)
    {
        // The account that had no name here has got one in another game.
        if (known.Users.Find(user => user.Uuid == login.CurrentUserId) is { } grown && await Try(() => login.Login(grown)) is null) return;
        // A link that came with an account has said all that is to be said about accounts.
        if (login.LoggedIn && link.UserId is not null) return;
        var others = known.Users.FindAll(user => !store.HasDeclined(user.Uuid) && !refused.Contains(user.Uuid));
        if (others.Count > 0 && questions.IsInFront) await menu.Open(others.Where(user => refused.Add(user.Uuid)), questions.Ask);
    }

    /// <summary>Gives why it did not work, if so.</summary>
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
