using System.Net;

namespace Pawnhollow.Family;

/// <summary>
/// Signs a family in and out, whichever way it comes. A parent who was signed in stays so until the next one is completely there: nothing that
/// fails on the way, and no server that keeps silent, costs a family its account.
/// </summary>
public sealed class FamilyLoginAccessController(IOAuthManager oAuth, IFamilyService service, LoginStore store, SharedAccounts accounts,
    Browser browser, Screens screens, Game game, RoutineScope routineScope, Log log, IAnalytics analytics)
    : ILoginAccessController, IAuthorizationTokenProvider
{
    /// <summary>What a grown-up hears of a login that has failed when nobody waited for it.</summary>
    internal const string Late = "late-login";

    private readonly SharedTokenRefresh refreshing = new(routineScope, game);
    private CancellationTokenSource? attempt;

    public event Action<IUserInfo?>? CurrentUserChanged;

    /// <summary>The account that was signed in here is gone: it can never be signed in again.</summary>
    public event Action<AccountGone>? AccountGone;

    public IUserInfo? CurrentUser => LoggedIn ? store.Data.UserData.User : null;

    /// <summary>Empty while no account is signed in.</summary>
    public string CurrentUserId => store.Data.UserId;

    /// <summary>By which a parent knows the account: its mail address, if it has one.</summary>
    public string AccountName => store.Data.UserData.User is not { } user ? "" : user.Email.Length > 0 ? user.Email : user.UserName;

    /// <summary>Whether the account has no name yet.</summary>
    public bool CurrentUserIsStubUser => store.Data.IsStubUser;

    public bool LoggedIn => CurrentUserId.Length > 0;

    public bool LoggingIn => attempt is not null;

    public bool TokenExpired => AuthorizationToken?.HasExpired(game.Calendar) ?? true;

    /// <summary>How a parent has signed in last, or has tried to.</summary>
    public LoginMethod Way { get; private set; } = LoginMethod.Browser;

    public AuthorizationToken? AuthorizationToken => LoggedIn ? store.Data.Token : null;

    public void LoadLogin()
    {
        store.Load();
        CurrentUserChanged.Raise(CurrentUser);
    }

    /// <summary>Signs a parent in on a page in the browser.</summary>
    public Task<IUserInfo> Login(CancellationToken token = default) => Login(oAuth.Authenticate, LoginMethod.Browser, token);

    /// <summary>Signs in an account that another game on this computer has signed in, without a page.</summary>
    public Task<IUserInfo> Login(SharedLoginUser user, PendingOperation? pendingOperation = null) =>
        Login(end => accounts.Exchange(user, end), LoginMethod.SharedLogin, pendingOperation);

    /// <summary>Makes a new account without a name, and signs it in.</summary>
    public Task<IUserInfo> CreateStubUser(CancellationToken token = default) => LoggedIn
        ? Task.FromException<IUserInfo>(new LoginAccessException("Can't create stub user if already Logged In. Please Logout first."))
        : Login(service.CreateStubUser, LoginMethod.StubUser, token);

    /// <summary>
    /// Signs in with a token that is got in any way. The children of an account without a name go along before the new one takes its place.
    /// Until then the login can be given up.
    /// </summary>
    public Task<IUserInfo> Login(Func<CancellationToken, Task<AuthorizationToken>> getToken, LoginMethod way, PendingOperation? pendingOperation = null) =>
        Login(getToken, way, pendingOperation?.Token ?? default, () => pendingOperation?.Commit(Late, account: ""));

    private async Task<IUserInfo> Login(
        Func<CancellationToken, Task<AuthorizationToken>> getToken, LoginMethod way, CancellationToken token, Action? commit = null)
    {
        if (LoggingIn) throw new LoginAccessException("An Authentication Attempt is already running !");
        using var end = CancellationTokenSource.CreateLinkedTokenSource(token);
        (Way, attempt) = (way, end);
        try
        {
            var given = await getToken(end.Token);
            Way = way.WithToken;
            given.Stamp(game.Calendar);
            var user = await GetUserData(given, end.Token);
            // Half of the way would be none: the caller may be gone with its screen.
            commit?.Invoke();
            var change = routineScope.Run(() => SetTokenAndUser(given, user));
            game.FinishBeforeExit(change);
            await change;
            // An earlier try may have failed when nobody waited for it.
            if (!user.IsStub) screens.News.Forget(Late);
            Tell("Authenticate");
            return user;
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Tell("Authenticate Error", exception);
            throw new LoginAccessException("Something went wrong when logging in", exception);
        }
        finally
        {
            attempt = null;
        }
    }

    /// <summary>Gives up a login that is not looked at any more, such as one of the start, so that another one can begin.</summary>
    public async Task CancelAttempt()
    {
        attempt?.Cancel();
        await Until(() => !LoggingIn);
    }

    /// <summary>Asks anew who it is that is signed in: in another game the account may have got a name. Whatever fails changes nothing.</summary>
    public async Task<IUserInfo> RefreshUser(CancellationToken token = default)
    {
        if (!LoggedIn) throw new LoginAccessException("Can't refresh login if not logged in! Please Login First.");
        Way = LoginMethod.Browser;
        var login = store.Data;
        try
        {
            var user = await GetUserData(login.Token, token);
            if (store.Data != login || login.UserId != user.Uuid) throw new LoginException("Somebody else has signed in meanwhile");
            login.UserData = new UserData { User = user };
            store.Save();
            await accounts.Share();
            CurrentUserChanged.Raise(user);
            Tell("Authenticate");
            return user;
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            throw new LoginAccessException("Nobody has told who is signed in", exception) { IsRefused = store.Data == login && await IsOver(exception) };
        }
    }

    public async Task<IUserInfo> RefreshToken(CancellationToken token = default)
    {
        try
        {
            if (CurrentUser is not { } user) throw new LoginException("No session to refresh");
            await refreshing.Join(store.Data.Token, FetchToken, token);
            return CurrentUserId == user.Id ? CurrentUser : throw new LoginException("Somebody has signed out meanwhile");
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            throw new LoginAccessException("Something went wrong when refreshing", exception) { IsRefused = OAuthException.IsRefusal(exception) };
        }
    }

    /// <summary>For those who test what a game does that can't tell others of its account.</summary>
    public async Task DeleteDeviceSecret(CancellationToken token = default)
    {
        await RefreshToken(token);
        store.Data.DeviceSecret = store.Data.Token.DeviceSecret = "";
        store.Save();
        await accounts.Share(isChecked: false);
    }

    /// <summary>
    /// The token is gone from this device at once, and worthless as soon as the server hears of it. What children have stays. A parent is not
    /// greeted here with an account that he has just left, though other games go on with it.
    /// </summary>
    public async Task<IUserInfo> Logout(CancellationToken token = default, bool forceLogout = false)
    {
        if (CurrentUser is not { } user) throw new LoginAccessException("No user to sign out");
        var (given, isStub) = (store.Data.Token, CurrentUserIsStubUser);
        await Forget();
        if (!isStub) store.Decline(user.Id);
        oAuth.RevokeInBackground(given, routineScope, game);
        if (!isStub && oAuth.Settings.SessionDestructionEndpoint is { Length: > 0 } page) _ = browser.Open(page);
        return user;
    }

    private async Task<ServiceUser> GetUserData(AuthorizationToken given, CancellationToken token)
    {
        try
        {
            return await service.GetUserData(given, token);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            Tell("Authenticate GetUserData Error", exception);
            throw;
        }
    }

    private async Task SetTokenAndUser(AuthorizationToken given, ServiceUser user)
    {
        var login = store.Data;
        var previous = login.UserId;
        var isSame = previous == user.Uuid;
        if (login.IsStubUser && !isSame) await Migrate(user.Uuid);
        // It may have been refreshed on the way, and a login without a device secret lets the one before stand.
        (login.Token, login.UserData) = (given, new UserData { User = user });
        if (given.DeviceSecret.Length > 0 || !isSame) (login.DeviceSecret, login.IdToken) = (given.DeviceSecret, given.IdToken);
        login.Declined.Remove(user.Uuid);
        if (!user.IsStub) login.MigratingFrom = "";
        store.Save();
        log.Info($"===> Logged in: {(user.IsStub ? "an account without a name" : "an account")}");
        await accounts.Share();
        if (previous.Length > 0 && !isSame) await accounts.Withdraw(previous);
        CurrentUserChanged.Raise(user);
    }

    /// <summary>Fails, and leaves everything as it is, unless the children are with the new account.</summary>
    private async Task Migrate(string destination)
    {
        var source = store.Data.UserId;
        // Should the game end before the answer is here, the next start knows where the children may be.
        store.Data.MigratingFrom = source;
        store.Save();
        try
        {
            if (TokenExpired) await refreshing.Join(store.Data.Token, FetchToken, default);
            await service.MigrateStubUser(source, store.Data.Token.AccessToken, destination);
            AccountGone.Raise(new AccountGone(source, destination));
        }
        catch (Exception exception) when (exception is BackendException or OAuthException)
        {
            // The answer to an earlier try may have been lost: then the account without a name is gone, and the children are there.
            if (!OAuthException.IsRefusal(exception) && !await IsGone()) throw;
            log.Info($"The account without a name has gone before: {exception.Message}");
            // Or the server has given it up itself: then they are here alone, and join the new one.
            AccountGone.Raise(new AccountGone(source));
        }
    }

    private async Task<bool> IsGone()
    {
        try
        {
            await refreshing.Join(store.Data.Token, FetchToken, default);
            return false;
        }
        catch (OAuthException exception)
        {
            return exception.IsRefused;
        }
    }

    private async Task FetchToken()
    {
        var (login, token) = (store.Data, store.Data.Token);
        try
        {
            var given = await oAuth.RefreshToken(token);
            token.Refresh(given, game.Calendar);
            // It belongs to a user who has signed out, or has signed in anew.
            if (store.Data.Token != token) return;
            // Other games can't come in with the one before it.
            if (!string.IsNullOrWhiteSpace(given.DeviceSecret)) (login.DeviceSecret, login.IdToken) = (given.DeviceSecret, token.IdToken);
            // The old one may be worthless already, whatever happens next.
            store.Save();
            await accounts.Share();
        }
        catch (OAuthException exception) when (exception.IsRefused && store.Data.Token == token && !LoggingIn)
        {
            log.Info("The server says that this login is worth nothing any more. All that the children have stays.");
            // An account without a name has no password that a parent could know.
            var isGone = login.IsStubUser || await IsUnknown(token);
            if (store.Data != login || login.Token != token) throw;
            if (isGone) AccountGone.Raise(new AccountGone(login.UserId));
            await Forget();
            throw;
        }
    }

    /// <summary>A service that answers, but does not tell who it is, may have ended the login. The server at which people sign in knows that.</summary>
    private async Task<bool> IsOver(Exception failure)
    {
        if (failure is not BackendException { StatusCode: < HttpStatusCode.InternalServerError }) return false;
        try
        {
            await RefreshToken();
            return false;
        }
        catch (LoginAccessException exception)
        {
            return exception.IsRefused;
        }
    }

    /// <summary>Whether the service says itself that there is no such account. A login that has ended says nothing about that.</summary>
    private async Task<bool> IsUnknown(AuthorizationToken given)
    {
        try
        {
            await service.GetUserData(given);
            return false;
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            return exception is BackendException { HasFoundNothing: true };
        }
    }

    private async Task Forget()
    {
        var id = CurrentUserId;
        store.Delete();
        CurrentUserChanged.Raise(null);
        await accounts.Withdraw(id);
    }

    /// <summary>
    /// Tells analytics how a login goes on. Of a failure it tells only the kind, since the message may hold private things.
    /// </summary>
    private void Tell(string what, Exception? failure = null)
    {
        var properties = new Dictionary<string, object> { ["authentication_action"] = Way.Action, ["authentication_source"] = Way.Source };
        if (failure is not null) properties["error_type"] = failure.GetBaseException().GetType().Name;
        analytics.LogEvent(what, properties);
    }
}
