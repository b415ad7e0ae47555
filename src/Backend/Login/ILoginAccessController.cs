namespace Pawnhollow.Backend;

/// <summary>Signs a user in and out, and remembers the login across restarts, also offline.</summary>
public interface ILoginAccessController
{
    /// <summary>Raised after a login and whenever the data of the user was loaded again; with null after a logout.</summary>
    event Action<IUserInfo?> CurrentUserChanged;

    IUserInfo? CurrentUser { get; }

    bool LoggedIn { get; }

    bool LoggingIn { get; }

    /// <summary>Whether the access token has expired. The user stays signed in: it is refreshed before the next request.</summary>
    bool TokenExpired { get; }

    /// <summary>
    /// Refreshes the token. On a <see cref="LoginAccessException"/> the user stays signed in; the caller may sign out only if
    /// <see cref="LoginAccessException.IsRefused"/> is true.
    /// </summary>
    Task<IUserInfo> RefreshToken(CancellationToken token = default);

    Task<IUserInfo> Login(CancellationToken token = default);

    /// <summary>Signs the user out and returns that user.</summary>
    Task<IUserInfo> Logout(CancellationToken token = default, bool forceLogout = false);
}
