namespace Pawnhollow.Family;

/// <summary>
/// Gets account and children ready while the bud opens. Nothing that fails keeps anybody from playing, and nobody waits for long: what is
/// missing then goes on behind the game, or comes at the next start.
/// </summary>
public sealed class LaunchController(FamilyLoginAccessController login, Session session, SharedKeystore accounts, LaunchLink link,
    SharedLoginMenu menu, AccountChildren account, IProfileManager children, ChildMaker maker, RemoteContent remote, FamilyTesters testers,
    BackendSettings backend, Screens screens, Clock clock, Routines routines, AppInfo app, Game game, Log log, LaunchSettings? settings = null,
    IAnalytics? analytics = null)
{
    private readonly double patience = (settings ?? new LaunchSettings()).Patience;
    private readonly HashSet<string> refused = [];
    private double asked;

    /// <summary>Who was signed in when the start began.</summary>
    private string atStart = "";
    private bool isInFront;

    /// <summary>Whether the children that are here may have to go in a moment. Until that is clear nobody begins to play.</summary>
    private bool isChanging;
    private bool hasBegun;

    /// <summary>Another step has begun.</summary>
    public event Action<LaunchState>? StateChanged;

    public LaunchState State
    {
        get;
        private set
        {
            field = value;
            log.Info($"RunState -> {value}");
            StateChanged.Raise(value);
        }
    }

    /// <summary>Whether nobody has ever played here.</summary>
    public bool IsFirstTime => children.Count == 0;

    /// <summary>Ends when the game can begin.</summary>
    public async Task Launch()
    {
        State = LaunchState.Initialize;
        if (!hasBegun) Begin();
        var (start, work, content) = (clock.RealTime, routines.Run(Prepare), routines.Run(remote.Load));
        (isInFront, asked) = (true, 0);
        try
        {
            await Until(() => !work.IsRunning && !content.IsRunning || screens.Open.Count == 0 && !isChanging && clock.RealTime - start - asked > patience);
        }
        finally
        {
            isInFront = false;
        }
        if (work.IsRunning) log.Info($"The game begins, and {State} goes on behind it.");
        if (content.IsRunning) log.Info("The game begins, and what comes from outside goes on behind it.");
        // Whoever was sent here by name is known without any server.
        if (link.ProfileId is { } id && children.Get(id) is { } wanted) children.Current = wanted;
        session.Data.SessionCount++;
        session.Save();
    }

    private void Begin()
    {
        hasBegun = true;
        Tell("Open App");
        game.Quitting += () => Tell("Close App");
    }

    private void Tell(string what) => analytics?.LogEvent(what, new Dictionary<string, object>
    {
        ["app_name"] = Tracking.AppName,
        ["app_version"] = app.Version ?? "",
        ["session_count"] = session.Data.SessionCount,
    });

    private async Task Prepare()
    {
        atStart = login.CurrentUserId;
        await testers.HearFirst();
        await Do(LaunchState.ApplyPatchesAndFixes, ApplyPatchesAndFixes);
        await Do(LaunchState.VerifyLogin, VerifyLogin);
        await Do(LaunchState.VerifySession, VerifySession);
        await Do(LaunchState.RefreshLoginAndOnboarding, RefreshLoginAndOnboarding);
        State = LaunchState.ReadyToLaunchApp;
    }

    /// <summary>Whatever goes wrong in it, the next step begins.</summary>
    private async Task Do(LaunchState state, Func<Task> step)
    {
        State = state;
        try
        {
            await step();
        }
        catch (Exception exception) when (exception is LoginAccessException or BackendExceptionBase or SynchronizationException)
        {
            log.Info($"{state} has to wait: {exception.Message} {exception.GetBaseException().Message}");
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            log.Fail(exception, $"{state}, without which the game begins");
        }
    }

    private Task ApplyPatchesAndFixes()
    {
        var data = session.Data;
        if (login.LoggedIn && data.DeviceSecret.Length == 0 && !string.IsNullOrWhiteSpace(data.Token.DeviceSecret))
        {
            // Without it no other game could greet the account.
            (data.DeviceSecret, data.IdToken) = (data.Token.DeviceSecret, data.Token.IdToken);
            session.Save();
        }
        maker.FindForgotten();
        return Task.CompletedTask;
    }

    private async Task VerifyLogin()
    {
        if (link.DeletesSharedLogin) await accounts.Clear();
        var known = await accounts.GetUsers();
        await FollowLink(known);
        if (!login.LoggedIn || login.CurrentUserIsStubUser) await GreetAccounts(known);
        if (login.LoggedIn) return;
        foreach (var nameless in known.StubUsers)
        {
            if (await TryLogin(() => login.Login(nameless))) return;
        }
        await TryLogin(() => login.CreateStubUser());
    }

    /// <summary>Whoever sends a child here may say which account and which child, if they are here. Changing the account is asked.</summary>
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
            Guests = ["queen", "pawn"],
        };
        if (login.LoggedIn && !(isInFront && await Ask(question))) return;
        isChanging = before.Length > 0;
        try
        {
            if (!await TryLogin(() => login.Login(wanted)) || before.Length == 0) return;
            // All others wait in their own account. What that has not got yet stays on the disk until they come back.
            foreach (var child in children.Where(child => child.Account == before).ToArray()) children.Remove(child);
        }
        finally
        {
            isChanging = false;
        }
    }

    /// <summary>Accounts that other games here have signed in, one after the other. Those who play already are asked once.</summary>
    private async Task GreetAccounts(SharedLoginUsersList known)
    {
        // It was made a real one in another game.
        if (known.Users.Find(user => user.Uuid == login.CurrentUserId) is { } grown && await TryLogin(() => login.Login(grown))) return;
        await menu.Open(known.Users.Where(user => !session.HasDeclined(user.Uuid) && refused.Add(user.Uuid)),
            async question => isInFront ? await Ask(question) : null);
    }

    private async Task<T> Ask<T>(Sheet<T> question)
    {
        var start = clock.RealTime;
        try
        {
            return await screens.Ask(question);
        }
        finally
        {
            asked += clock.RealTime - start;
        }
    }

    private async Task<bool> TryLogin(Func<Task<IUserInfo>> work)
    {
        try
        {
            await work();
            return true;
        }
        catch (LoginAccessException exception)
        {
            log.Info($"{exception.Message}: {exception.GetBaseException().Message}");
            return false;
        }
    }

    private async Task VerifySession()
    {
        if (!login.LoggedIn || !login.SessionExpired) return;
        try
        {
            await login.RefreshSession();
        }
        catch (LoginAccessException exception) when (exception.IsRefused)
        {
            await VerifyLogin();
        }
    }

    private async Task RefreshLoginAndOnboarding()
    {
        if (login.LoggedIn && !backend.IsOffline)
        {
            // Whoever has come in just now has told who he is.
            if (login.CurrentUserId == atStart) await TryLogin(() => login.RefreshLogin());
            await account.Fetch();
            if (account.IsOutdated && isInFront) await Ask(new Question("cloudstorage_outdated_client_popup_message"));
        }
    }
}
