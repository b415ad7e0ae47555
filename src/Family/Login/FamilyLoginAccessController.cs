using System.Net;

namespace Pawnhollow.Family;

/// <summary>
/// Signs a family in and out, by any method. The previous account stays signed in until the new login is complete, so that no error and no
/// silent server costs a family its account.
/// </summary>
public sealed class FamilyLoginAccessController(IOAuthManager oAuth, IFamilyService service, LoginStore store, SharedKeystore keystore,
    Browser browser, Screens screens, Game game, RoutineScope routineScope, Log log, IAnalytics analytics)
    : ILoginAccessController, IAuthorizationTokenProvider
{
    /// <summary>Text key of the notice for the next adult when a login has failed in the background.</summary>
    internal const string Late = "late-login";

    private readonly SharedTokenRefresh tokenRefresh = new(routineScope, game);
    private CancellationTokenSource? runningAttempt;

    public event Action<IUserInfo?>? CurrentUserChanged;

    public IUserInfo? CurrentUser => LoggedIn ? store.Data.UserData.User : null;

    /// <summary>Id of the signed-in account; empty if there is none.</summary>
    public string CurrentUserId => store.Data.UserId;

    /// <inheritdoc cref="StoredLogin.AccountName"/>
    public string AccountName => store.Data.AccountName;

    /// <summary>Whether the account is anonymous.</summary>
    public bool CurrentUserIsStubUser => store.Data.IsStubUser;

    /// <inheritdoc cref="LoginStore.HasNamedAccount"/>
    public bool HasNamedAccount => store.HasNamedAccount;

    public bool LoggedIn => CurrentUserId.Length > 0;

    public bool LoggingIn => runningAttempt is not null;

    public bool TokenExpired => AuthorizationToken?.HasExpired(game.Calendar) ?? true;

    /// <summary>Method of the last login, whether it succeeded or not.</summary>
    public LoginMethod Method { get; private set; } = LoginMethod.Browser;

    public AuthorizationToken? AuthorizationToken => LoggedIn ? store.Data.Token : null;

    /// <summary>Signs a parent in on a page in the browser.</summary>
    public Task<IUserInfo> Login(CancellationToken token = default) => Login(oAuth.Authenticate, LoginMethod.Browser, token);

    /// <summary>Signs in to an account that another game on this computer uses. Needs no browser.</summary>
    public Task<IUserInfo> Login(SharedLoginUser user, PendingOperation? pendingOperation = null) =>
        Login(cancellation => keystore.Exchange(user, cancellation), LoginMethod.SharedLogin, pendingOperation);

    /// <summary>Creates an anonymous account and signs in to it.</summary>
    /// <param name="bypassLoginCheck">Whether it may replace an account that is signed in.</param>
    /// <param name="token">Cancels the login.</param>
    public Task<IUserInfo> CreateStubUser(bool bypassLoginCheck = false, CancellationToken token = default) => LoggedIn && !bypassLoginCheck
        ? Task.FromException<IUserInfo>(new LoginAccessException("Can't create stub user if already Logged In. Please Logout first."))
        : Login(service.CreateStubUser, LoginMethod.StubUser, token);

    /// <summary>
    /// Signs in with a token from any source. The login can be cancelled until it has the token and the user. Then it replaces the previous one. The
    /// profiles stay as they are.
    /// </summary>
    public Task<IUserInfo> Login(Func<CancellationToken, Task<AuthorizationToken>> getToken, LoginMethod method, PendingOperation? pendingOperation = null) =>
        Login(getToken, method, pendingOperation?.Token ?? default, () => pendingOperation?.Commit());

    private async Task<IUserInfo> Login(Func<CancellationToken, Task<AuthorizationToken>> getToken, LoginMethod method, CancellationToken token,
        Action? commit = null)
    {
        if (LoggingIn) throw new LoginAccessException("A login is already in progress.");
        using var cancellation = CancellationTokenSource.CreateLinkedTokenSource(token);
        (Method, runningAttempt) = (method, cancellation);
        try
        {
            var authToken = await getToken(cancellation.Token);
            Method = method.WithToken;
            authToken.Stamp(game.Calendar);
            var user = await GetUserData(authToken, cancellation.Token);
            // From here on the login can't be cancelled, because half a login would be useless. It runs in its own scope: the caller may be
            // destroyed with its screen.
            commit?.Invoke();
            var change = routineScope.Run(() => SetTokenAndUser(authToken, user));
            game.FinishBeforeExit(change);
            await change;
            // Remove the notice of an earlier login that failed in the background.
            if (!user.IsStub) screens.Notices.Forget(Late);
            LogEvent("Authenticate");
            return user;
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            LogEvent("Authenticate Error", exception);
            throw new LoginAccessException("The login failed.", exception);
        }
        finally
        {
            runningAttempt = null;
        }
    }

    /// <summary>Cancels a login in the background, such as that of the launch, so that another one can begin.</summary>
    public async Task CancelAttempt()
    {
        runningAttempt?.Cancel();
        await Until(() => !LoggingIn);
    }

    /// <summary>
    /// Fetches the user data again: an anonymous account may have got a name in another game. An error changes nothing, unless the token
    /// server refuses the login. Then the login ends.
    /// </summary>
    public async Task<IUserInfo> RefreshUser(CancellationToken token = default)
    {
        if (!LoggedIn) throw new LoginAccessException("Can't refresh login if not logged in! Please Login First.");
        Method = LoginMethod.Browser;
        var login = store.Data;
        try
        {
            var user = await GetUserData(login.Token, token);
            if (store.Data != login || login.UserId != user.Uuid) throw new LoginException("Another account has signed in meanwhile.");
            login.UserData = new UserData { User = user };
            store.Save();
            CurrentUserChanged.Raise(user);
            await keystore.Share();
            LogEvent("Authenticate");
            return user;
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            throw new LoginAccessException("Could not fetch the data of the signed-in account.", exception)
            {
                IsRefused = store.Data == login && await IsLoginRefused(exception),
            };
        }
    }

    public async Task<IUserInfo> RefreshToken(CancellationToken token = default)
    {
        try
        {
            if (CurrentUser is not { } user) throw new LoginException("No account is signed in, so there is no token to refresh.");
            await tokenRefresh.Join(store.Data.Token, FetchToken, token);
            return CurrentUserId == user.Id ? CurrentUser : throw new LoginException("The user has signed out meanwhile.");
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            throw new LoginAccessException("Refreshing the token failed.", exception) { IsRefused = OAuthException.IsRefusal(exception) };
        }
    }

    /// <summary>For testers: deletes the device secret, without which other games can't sign in to the shared account.</summary>
    public async Task DeleteDeviceSecret(CancellationToken token = default)
    {
        await RefreshToken(token);
        store.Data.DeviceSecret = store.Data.Token.DeviceSecret = "";
        store.Save();
        await keystore.Share(isChecked: false);
    }

    /// <summary>
    /// Deletes the token from this device at once and revokes it in the background. Saves stay. The next launch does not offer the account
    /// that the parent has just left, though other games still use it.
    /// </summary>
    public async Task<IUserInfo> Logout(CancellationToken token = default, bool forceLogout = false)
    {
        if (CurrentUser is not { } user) throw new LoginAccessException("No user to sign out");
        var (authToken, isStub) = (store.Data.Token, CurrentUserIsStubUser);
        await ClearLogin();
        if (!isStub) store.Decline(user.Id);
        oAuth.RevokeInBackground(authToken, routineScope, game);
        if (!isStub && oAuth.Settings.SessionDestructionEndpoint is { Length: > 0 } page) _ = browser.Open(page);
        return user;
    }

    private async Task<ServiceUser> GetUserData(AuthorizationToken authToken, CancellationToken token)
    {
        try
        {
            return await service.GetUserData(authToken, token);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            LogEvent("Authenticate GetUserData Error", exception);
            throw;
        }
    }

    private async Task SetTokenAndUser(AuthorizationToken authToken, ServiceUser user)
    {
        var login = store.Data;
        var (previous, isSame) = (login.UserId, login.UserId == user.Uuid);
        // If the same account signs in again without a device secret, the previous secret stays valid.
        (login.Token, login.UserData) = (authToken, new UserData { User = user });
        if (authToken.DeviceSecret.Length > 0 || !isSame) (login.DeviceSecret, login.IdToken) = (authToken.DeviceSecret, authToken.IdToken);
        login.Declined.Remove(user.Uuid);
        store.Save();
        log.Info($"Signed in to {(user.IsStub ? "an anonymous" : "a named")} account");
        // In the same frame, before a running request can take the profiles for those of the new account.
        CurrentUserChanged.Raise(user);
        await keystore.Share();
        if (previous.Length > 0 && !isSame) await keystore.Remove(previous);
    }

    private async Task FetchToken()
    {
        var (login, token) = (store.Data, store.Data.Token);
        try
        {
            var authToken = await oAuth.RefreshToken(token);
            token.Refresh(authToken, game.Calendar);
            // Ignore the new token if the user has signed out or signed in again meanwhile.
            if (store.Data.Token != token) return;
            // The server has replaced the device secret. Other games can't sign in with the old one.
            if (!string.IsNullOrWhiteSpace(authToken.DeviceSecret))
                (login.DeviceSecret, login.IdToken) = (authToken.DeviceSecret, token.IdToken);
            // Save at once: the old token may be invalid already.
            store.Save();
            await keystore.Share();
        }
        catch (OAuthException exception) when (exception.IsRefused && store.Data.Token == token && !LoggingIn)
        {
            log.Info("The server refuses this login, so it ends. Profiles and saves stay.");
            await ClearLogin();
            throw;
        }
    }

    /// <summary>
    /// Returns whether the token server refuses the login. A service that answers without user data may mean that, but only the token
    /// server knows.
    /// </summary>
    private async Task<bool> IsLoginRefused(Exception failure)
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

    private async Task ClearLogin()
    {
        var id = CurrentUserId;
        store.Delete();
        CurrentUserChanged.Raise(null);
        await keystore.Remove(id);
    }

    /// <summary>
    /// Logs a login step to analytics. Of an exception only the type is sent, because its message may contain personal data.
    /// </summary>
    private void LogEvent(string eventName, Exception? failure = null)
    {
        var properties = new Dictionary<string, object> { ["authentication_action"] = Method.Action, ["authentication_source"] = Method.Source };
        if (failure is not null) properties["error_type"] = failure.GetBaseException().GetType().Name;
        analytics.LogEvent(eventName, properties);
    }
}
