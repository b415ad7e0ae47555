using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>
/// Signs users in and out, and remembers the login on this device. If the server does not answer, or sends an invalid response, the current
/// user stays signed in.
/// </summary>
public sealed class LoginAccessController(IOAuthManager oAuthManager, IUserService<IUserInfo> userService, Secrets secrets,
    IAppDataStorage storage, Browser browser, Game game, Log log, RoutineScope routineScope)
    : ILoginAccessController, IAuthorizationTokenProvider, IStartable
{
    /// <summary>Key of the saved login in <see cref="Secrets"/>.</summary>
    public const string Key = "LoginAccess.Save";

    private readonly JsonTextSerializer serializer = new(new StoredTypes().Add<UserStudentInfo>().Add<UserTeacherInfo>(), log);
    private readonly SharedTokenRefresh refreshing = new(routineScope, game);

    public event Action<IUserInfo?>? CurrentUserChanged;

    public IUserInfo? CurrentUser { get; private set; }

    public bool LoggedIn => CurrentUser is not null;

    public bool LoggingIn { get; private set; }

    public bool TokenExpired => AuthorizationToken?.HasExpired(game.Calendar) ?? true;

    public AuthorizationToken? AuthorizationToken { get; private set; }

    public async Task<IUserInfo> Login(CancellationToken token = default)
    {
        if (LoggingIn) throw new LoginAccessException("A login is already in progress.");
        LoggingIn = true;
        using var cancelled = token.Register(() => LoggingIn = false);
        var before = AuthorizationToken;
        try
        {
            AuthorizationToken = await oAuthManager.Authenticate(token);
            AuthorizationToken.Stamp(game.Calendar);
            return Remember(await FetchUser(token));
        }
        catch (Exception exception)
        {
            // The previous user stays signed in. Save the token again, because a refresh during this login was not stored.
            AuthorizationToken = CurrentUser is null ? null : before;
            if (CurrentUser is not null) Save();
            if (exception is OperationCanceledException) throw;
            throw new LoginAccessException("The login failed.", exception);
        }
        finally
        {
            LoggingIn = false;
        }
    }

    public async Task<IUserInfo> RefreshToken(CancellationToken token = default)
    {
        var current = AuthorizationToken;
        try
        {
            if (CurrentUser is null || current is null) throw new LoginException("Can't refresh the token: no user is signed in.");
            await refreshing.Join(current, () => FetchToken(current), token);
            var user = await FetchUser(token);
            return AuthorizationToken == current ? Remember(user) : throw new LoginException("The user signed out while the token was being refreshed.");
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            throw new LoginAccessException("Refreshing the token failed.", exception)
            {
                // A late refusal for a previous user must not sign out the current one.
                IsRefused = AuthorizationToken == current && OAuthException.IsRefusal(exception),
            };
        }
    }

    /// <summary>Deletes the token from this device at once and revokes it on the server in the background.</summary>
    public Task<IUserInfo> Logout(CancellationToken token = default, bool forceLogout = false)
    {
        if (CurrentUser is not { } user) return Task.FromException<IUserInfo>(new LoginAccessException("Can't sign out: no user is signed in."));
        var revoked = AuthorizationToken;
        secrets.Delete(Key);
        AuthorizationToken = null;
        CurrentUser = null;
        CurrentUserChanged.Raise(null);
        if (revoked is not null) oAuthManager.RevokeInBackground(revoked, routineScope, game);
        if (oAuthManager.Settings.SessionDestructionEndpoint is { Length: > 0 } page) _ = browser.Open(page);
        return Task.FromResult(user);
    }

    /// <summary>Restores the saved login of the last session.</summary>
    public void Start()
    {
        MoveFromStorage();
        if (secrets.Find(Key) is not { } text) return;
        try
        {
            if (serializer.Deserialize<LoginState>(text) is not { Token: { } token, UserInfo: { } user })
                throw new UnreadableDataException("The token or the user is missing.");
            AuthorizationToken = token;
            CurrentUser = user;
        }
        catch (UnreadableDataException exception)
        {
            log.Error(exception, "The saved login can't be read. The user has to sign in again");
            secrets.Delete(Key);
            return;
        }
        CurrentUserChanged.Raise(CurrentUser);
    }

    /// <summary>Moves a login that was saved in the data storage, which is not encrypted, to <see cref="Secrets"/>.</summary>
    private void MoveFromStorage()
    {
        if (!storage.HasKey(Key)) return;
        if (secrets.Find(Key) is null) secrets.Set(Key, storage.GetString(Key));
        storage.DeleteKey(Key);
    }

    private async Task FetchToken(AuthorizationToken current)
    {
        current.Refresh(await oAuthManager.RefreshToken(current), game.Calendar);
        // Save at once: the server may already have invalidated the old refresh token, even if the next request fails.
        if (AuthorizationToken == current) Save();
    }

    private Task<IUserInfo> FetchUser(CancellationToken token)
    {
        userService.Authenticator ??= new OAuthenticator(this);
        return userService.GetUserInfo(token);
    }

    private IUserInfo Remember(IUserInfo user)
    {
        CurrentUser = user;
        Save();
        CurrentUserChanged.Raise(user);
        return user;
    }

    private void Save() => secrets.Set(Key, serializer.Serialize(new LoginState { Token = AuthorizationToken, UserInfo = CurrentUser }));
}
