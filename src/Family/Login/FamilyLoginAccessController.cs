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

    /// <summary>
    /// Time after opening the deletion page until a login that still works proves that the account was kept. Services may delay a deletion
    /// by a month.
    /// </summary>
    private static readonly TimeSpan MaxDeletionTime = TimeSpan.FromDays(31);

    private readonly SharedTokenRefresh tokenRefresh = new(routineScope, game);
    private CancellationTokenSource? runningAttempt;

    /// <summary>Whether this computer had a named account when the user data was last fetched, in any game.</summary>
    private bool hasNamedAccountHere;

    public event Action<IUserInfo?>? CurrentUserChanged;

    /// <summary>
    /// Raised when an account of this game no longer exists, or when the login of an anonymous one is lost. Nobody can sign in to it again.
    /// </summary>
    public event Action<AccountGone>? AccountGone;

    /// <summary>Runs before the anonymous account is merged into a parent's, while it is still signed in.</summary>
    internal Func<Task> Merging { get; set; } = () => Task.CompletedTask;

    public IUserInfo? CurrentUser => LoggedIn ? store.Data.UserData.User : null;

    /// <summary>Id of the signed-in account; empty if there is none.</summary>
    public string CurrentUserId => store.Data.UserId;

    /// <inheritdoc cref="StoredLogin.AccountName"/>
    public string AccountName => store.Data.AccountName;

    /// <summary>Whether the account is anonymous.</summary>
    public bool CurrentUserIsStubUser => store.Data.IsStubUser;

    public bool HasNamedAccount => store.HasNamedAccount;

    /// <summary>Whether the parent only visits: the profiles that were here before this login stay on this computer.</summary>
    public bool IsVisitor => store.Data.IsVisitor;

    /// <summary>
    /// Whether a new profile may belong to another family, and not to the parent who is signed in: that parent visits, or another one has been
    /// signed in here.
    /// </summary>
    public bool MayBeVisitor => HasNamedAccount && (IsVisitor || store.Data.FormerAccounts.Count > 0);

    public bool LoggedIn => CurrentUserId.Length > 0;

    public bool LoggingIn => runningAttempt is not null;

    public bool TokenExpired => AuthorizationToken?.HasExpired(game.Calendar) ?? true;

    /// <summary>Method of the last login, whether it succeeded or not.</summary>
    public LoginMethod Method { get; private set; } = LoginMethod.Browser;

    public AuthorizationToken? AuthorizationToken => LoggedIn ? store.Data.Token : null;

    public void LoadLogin()
    {
        store.Load();
        CurrentUserChanged.Raise(CurrentUser);
    }

    /// <summary>Reports an account to which nobody can sign in any more, because its login is lost.</summary>
    internal void ReportGone(string account) => AccountGone.Raise(new AccountGone(account, MayBeMerged: hasNamedAccountHere));

    /// <summary>
    /// Reports that a parent is deleting the signed-in account. Call it before the logout, so that the profiles become local and stay here.
    /// </summary>
    internal void ReportDeletion() => AccountGone.Raise(new AccountGone(CurrentUserId, WasNamed: true, MayExist: true));

    /// <summary>
    /// Reports former accounts that were deleted after their login had ended here. Until a service answers, they count as existing.
    /// </summary>
    /// <param name="awaited">Ids of the accounts whose profiles are still on this computer.</param>
    internal async Task FindDeletedAccounts(HashSet<string> awaited)
    {
        var former = store.Data.FormerAccounts;
        foreach (var account in former.FindAll(account => awaited.Contains(account.Id)))
        {
            // The account may have signed in again during the request.
            if (!await IsUserNameFree(account.UserName) || !former.Remove(account)) continue;
            store.Save();
            log.Info($"The account {account.Id} no longer exists, so its profiles need not wait for it");
            AccountGone.Raise(new AccountGone(account.Id, WasNamed: true));
        }
    }

    /// <summary>Records that the signed-in parent only visits, because a new profile stays out of the account.</summary>
    internal void ConfirmVisitor()
    {
        store.Data.IsVisitor = true;
        store.Save();
    }

    /// <summary>
    /// Records that a parent has opened the page that deletes the account. If its login is refused afterwards, the account counts as deleted.
    /// </summary>
    /// <param name="isExpected">False if the parent has only looked at that page.</param>
    public void ExpectDeletion(bool isExpected = true)
    {
        store.Data.DeletionPageOpenedAt = isExpected ? game.Calendar.UtcNow.Ticks : 0;
        store.Save();
    }

    /// <summary>Signs a parent in on a page in the browser.</summary>
    public Task<IUserInfo> Login(CancellationToken token = default) => Login(oAuth.Authenticate, LoginMethod.Browser, token);

    /// <summary>Signs in to an account that another game on this computer uses. Needs no browser.</summary>
    public Task<IUserInfo> Login(SharedLoginUser user, PendingOperation? pendingOperation = null, bool isVisitor = false) =>
        Login(cancellation => keystore.Exchange(user, cancellation), LoginMethod.SharedLogin, pendingOperation, () => isVisitor);

    /// <summary>Creates an anonymous account and signs in to it.</summary>
    public Task<IUserInfo> CreateStubUser(CancellationToken token = default) => LoggedIn
        ? Task.FromException<IUserInfo>(new LoginAccessException("Can't create stub user if already Logged In. Please Logout first."))
        : Login(service.CreateStubUser, LoginMethod.StubUser, token);

    /// <summary>
    /// Signs in with a token from any source. The login can be cancelled until it has the token and the user. After that, the profiles of
    /// an anonymous account move to the new one, which then replaces it.
    /// </summary>
    /// <param name="isVisitor">
    /// Returns whether the profiles stay on this computer instead, and the anonymous account remains as it is. Called after
    /// <paramref name="getToken"/>.
    /// </param>
    public Task<IUserInfo> Login(Func<CancellationToken, Task<AuthorizationToken>> getToken, LoginMethod method, PendingOperation? pendingOperation = null,
        Func<bool>? isVisitor = null) =>
        Login(getToken, method, pendingOperation?.Token ?? default, () => pendingOperation?.Commit(Late, account: ""), isVisitor);

    private async Task<IUserInfo> Login(Func<CancellationToken, Task<AuthorizationToken>> getToken, LoginMethod method, CancellationToken token,
        Action? commit = null, Func<bool>? isVisitor = null)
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
            var change = routineScope.Run(() => SetTokenAndUser(authToken, user, method, isVisitor?.Invoke() == true));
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
            await FindNamedAccounts(user);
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
                IsRefused = store.Data == login
                && await IsLoginRefused(exception)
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

    private async Task FindNamedAccounts(ServiceUser user) => hasNamedAccountHere = !user.IsStub || await keystore.HasNamedAccount();

    private async Task SetTokenAndUser(AuthorizationToken authToken, ServiceUser user, LoginMethod method, bool isVisitor)
    {
        await FindNamedAccounts(user);
        var login = store.Data;
        var previous = login.UserId;
        var (isSame, wasStub) = (previous == user.Uuid, login.IsStubUser);
        if (!user.IsStub && !isVisitor) await MigrateLeftAccount(user.Uuid);
        if (wasStub && !isSame && !isVisitor) await Migrate(user.Uuid);
        // After the visit, this game signs in to the anonymous account again. Refresh its shared login, which may expire before that.
        if (wasStub && !isSame && isVisitor) await IsRefreshRefused();
        // Replace the token only now, because the migration still needs the old one. If the same account signs in again without a device
        // secret, the previous secret stays valid.
        (login.Token, login.UserData) = (authToken, new UserData { User = user });
        if (authToken.DeviceSecret.Length > 0 || !isSame) (login.DeviceSecret, login.IdToken) = (authToken.DeviceSecret, authToken.IdToken);
        // After a visit, the anonymous account of this game comes back from the shared list.
        var hasReturned = login.LeftAccount == user.Uuid;
        login.Declined.Remove(user.Uuid);
        login.FormerAccounts.RemoveAll(account => account.Id == user.Uuid);
        // The account of another parent may have the profiles already.
        if (!user.IsStub && !isVisitor) login.MigratingFrom = "";
        // A parent who is signed in already has decided before.
        login.IsVisitor = isVisitor && (!isSame || wasStub || login.IsVisitor);
        if (wasStub && !isSame && isVisitor) login.LeftAccount = previous;
        else if (login.LeftAccount == user.Uuid) login.LeftAccount = "";
        // During a visit, this still describes the anonymous account that the visitor has left.
        if (!isVisitor && !hasReturned) login.IsFromOtherGame = user.IsStub && method == LoginMethod.SharedLogin;
        login.DeletionPageOpenedAt = 0;
        store.Save();
        log.Info($"Signed in to {(user.IsStub ? "an anonymous" : "a named")} account");
        // Archive and restore the profiles in the same frame, before a running request can take them for those of the new account.
        CurrentUserChanged.Raise(user);
        // An account can only get the user name of another one that was deleted.
        foreach (var gone in login.FormerAccounts.FindAll(account => account.UserName.Length > 0 && account.UserName == user.UserName))
        {
            login.FormerAccounts.Remove(gone);
            AccountGone.Raise(new AccountGone(gone.Id, WasNamed: true));
        }
        await keystore.Share();
        // The anonymous account that a visitor has left is used again after the visit, and by other games.
        if (previous.Length > 0 && !isSame && !(wasStub && isVisitor)) await keystore.Remove(previous);
    }

    /// <summary>
    /// Moves the profiles of the anonymous account to the new one. If that fails, it throws, and the anonymous account stays signed in.
    /// </summary>
    private async Task Migrate(string destination)
    {
        var source = store.Data.UserId;
        // If the game ends before the answer arrives, the next launch knows that the profiles may have moved already. An earlier account stays,
        // because its profiles may have moved too.
        if (store.Data.MigratingFrom.Length == 0) store.Data.MigratingFrom = source;
        store.Save();
        try
        {
            if (TokenExpired) await tokenRefresh.Join(store.Data.Token, FetchToken, default);
            // If the answer gets lost, other games must know that the account may be merged. The next refresh of the token shares it again.
            await keystore.Remove(source);
            await Merging();
            await service.MigrateStubUser(source, store.Data.Token.AccessToken, destination);
            AccountGone.Raise(new AccountGone(source, destination));
        }
        catch (Exception exception) when (exception is BackendException or OAuthException)
        {
            // A refused login means that the anonymous account is gone: an earlier request has succeeded although its answer was lost.
            if (!OAuthException.IsRefusal(exception) && !await IsRefreshRefused()) throw;
            log.Info($"The anonymous account is gone already: {exception.Message}");
            // If the server had removed the account by itself, its profiles become local now, and join the new account.
            AccountGone.Raise(new AccountGone(source, MayBeMerged: true));
        }
    }

    /// <summary>
    /// Moves the profiles of the anonymous account that a visitor has left, if this game has not signed in to it again since. Otherwise they
    /// would be uploaded as copies, and come back with that account.
    /// </summary>
    private async Task MigrateLeftAccount(string destination)
    {
        var source = store.Data.LeftAccount;
        if (source.Length == 0 || source == CurrentUserId || source == destination) return;
        if ((await keystore.GetUsers()).StubUsers.Find(user => user.Uuid == source) is { } shared)
        {
            try
            {
                var token = await keystore.Exchange(shared, default);
                await service.MigrateStubUser(source, token.AccessToken, destination);
                AccountGone.Raise(new AccountGone(source, destination));
            }
            catch (OAuthException exception) when (exception.IsRefused)
            {
                log.Info($"The anonymous account that a visitor has left is gone already: {exception.Message}");
            }
            await keystore.Remove(source);
        }
        store.Data.LeftAccount = "";
    }

    private async Task<bool> IsRefreshRefused()
    {
        try
        {
            await tokenRefresh.Join(store.Data.Token, FetchToken, default);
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
            var authToken = await oAuth.RefreshToken(token);
            token.Refresh(authToken, game.Calendar);
            // Ignore the new token if the user has signed out or signed in again meanwhile.
            if (store.Data.Token != token) return;
            // The server has replaced the device secret. Other games can't sign in with the old one.
            if (!string.IsNullOrWhiteSpace(authToken.DeviceSecret))
                (login.DeviceSecret, login.IdToken) = (authToken.DeviceSecret, token.IdToken);
            if (game.Calendar.UtcNow.Ticks - login.DeletionPageOpenedAt > MaxDeletionTime.Ticks) login.DeletionPageOpenedAt = 0;
            // Save at once: the old token may be invalid already.
            store.Save();
            await keystore.Share();
        }
        catch (OAuthException exception) when (exception.IsRefused && store.Data.Token == token && !LoggingIn)
        {
            log.Info("The server refuses this login, so it ends. Profiles and saves stay.");
            // An anonymous account has no password that a parent could know, so without its login it is lost.
            var isGone = login.IsStubUser || await IsAccountUnknown(token);
            var mayBeMerged = login.IsStubUser && await keystore.MayBeMerged();
            if (store.Data != login || login.Token != token) throw;
            if (isGone) AccountGone.Raise(new AccountGone(login.UserId, WasNamed: !login.IsStubUser, MayBeMerged: mayBeMerged));
            await ClearLogin(isGone);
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

    /// <summary>
    /// Returns whether the account no longer exists, which the end of a login does not prove. If the service rejects the login before it looks
    /// for the account, the account counts as deleted if its user name is free, or if a parent has opened the page that deletes it. Throws if
    /// the service does not answer: without the login, the game could not ask again.
    /// </summary>
    private async Task<bool> IsAccountUnknown(AuthorizationToken authToken)
    {
        try
        {
            await service.GetUserData(authToken);
            return false;
        }
        catch (BackendException exception) when (exception.StatusCode < HttpStatusCode.InternalServerError)
        {
            return exception.HasFoundNothing || store.Data.DeletionPageOpenedAt > 0 || await IsUserNameFree(store.Data.UserData.User?.UserName ?? "");
        }
    }

    /// <summary>Returns false if the service does not answer, because the account may still exist.</summary>
    private async Task<bool> IsUserNameFree(string userName)
    {
        try
        {
            return userName.Length > 0 && await service.UsernameAvailable(userName);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            log.Info($"Could not find out whether the account still exists, so its profiles stay with it: {exception.GetBaseException().Message}");
            return false;
        }
    }

    private async Task ClearLogin(bool isGone = false)
    {
        var id = CurrentUserId;
        store.Delete(isGone);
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
