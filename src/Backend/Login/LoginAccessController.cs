using Pawnhollow.Core;

namespace Pawnhollow.Backend;

/// <summary>
/// Signs people in and out, and remembers them on this device. A server that does not answer, or answers nonsense, changes nothing: the
/// user stays who he was.
/// </summary>
public sealed class LoginAccessController(IOAuthManager oAuthManager, IUserService<IUserInfo> userService, Secrets secrets,
    IFullDataStorage dataStorage, Browser browser, Game game, Log log, RoutineScope routineScope)
    : ILoginAccessController, IAuthorizationTokenProvider, IStartable
{
    /// <summary>Under this name the secrets hold who is signed in.</summary>
    public const string Key = "LoginAccess.Save";

    private readonly JsonTextSerializer serializer = new(new StoredTypes().Add<UserStudentInfo>().Add<UserTeacherInfo>(), log);
    private readonly SharedTokenRefresh refreshing = new(routineScope, game);

    public event Action<IUserInfo?>? CurrentUserChanged;

    public IUserInfo? CurrentUser { get; private set; }

    public bool LoggedIn => CurrentUser is not null;

    public bool LoggingIn { get; private set; }

    public bool TokenExpired => AuthorizationToken?.HasExpired(game.Calendar) ?? true;

    public AuthorizationToken? AuthorizationToken { get; private set; }

    void IStartable.Start() => LoadLogin();

    public async Task<IUserInfo> Login(CancellationToken token = default)
    {
        if (LoggingIn) throw new LoginAccessException("An Authentication Attempt is already running !");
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
            // The user who was signed in before still is, with a token that may have been refreshed meanwhile.
            AuthorizationToken = CurrentUser is null ? null : before;
            if (CurrentUser is not null) Save();
            if (exception is OperationCanceledException) throw;
            throw new LoginAccessException("Something went wrong when logging in", exception);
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
            if (CurrentUser is null || current is null) throw new LoginException("No session to refresh");
            await refreshing.Join(current, () => FetchToken(current), token);
            var user = await FetchUser(token);
            return AuthorizationToken == current ? Remember(user) : throw new LoginException("Somebody has signed out meanwhile");
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            throw new LoginAccessException("Something went wrong when refreshing", exception)
            {
                // What comes late, for a user who has left, says nothing about the one who is here now.
                IsRefused = AuthorizationToken == current && OAuthException.IsRefusal(exception),
            };
        }
    }

    /// <summary>The token is gone from this device at once, and worthless as soon as the server hears of it.</summary>
    public Task<IUserInfo> Logout(CancellationToken token = default, bool forceLogout = false)
    {
        if (CurrentUser is not { } user) return Task.FromException<IUserInfo>(new LoginAccessException("No user to sign out"));
        var given = AuthorizationToken;
        secrets.Delete(Key);
        AuthorizationToken = null;
        CurrentUser = null;
        CurrentUserChanged.Raise(null);
        if (given is not null) oAuthManager.RevokeInBackground(given, routineScope, game);
        if (oAuthManager.Settings.SessionDestructionEndpoint is { Length: > 0 } page) _ = browser.Open(page);
        return Task.FromResult(user);
    }

    public void LoadLogin()
    {
        TakeFromStorage();
        if (secrets.Find(Key) is not { } text) return;
        try
        {
            if (serializer.Deserialize<LoginState>(text) is not { Token: { } token, UserInfo: { } user })
                throw new UnreadableDataException("A part of it is missing.");
            AuthorizationToken = token;
            CurrentUser = user;
        }
        catch (UnreadableDataException exception)
        {
            log.Error(exception, "The login of the last time, so that somebody has to sign in again");
            secrets.Delete(Key);
            return;
        }
        CurrentUserChanged.Raise(CurrentUser);
    }

    private async Task FetchToken(AuthorizationToken current)
    {
        current.Refresh(await oAuthManager.RefreshToken(current), game.Calendar);
        // The old one may be worthless already, whatever happens next.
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

    /// <summary>Moves a login of an older version into the secrets. It once lay where everybody can read it.</summary>
    private void TakeFromStorage()
    {
        if (!dataStorage.HasKey(Key)) return;
        if (secrets.Find(Key) is null) secrets.Set(Key, dataStorage.GetString(Key));
        dataStorage.DeleteWithCopies(Key);
    }
}
