namespace Pawnhollow.Backend;

/// <summary>Knows who is signed in, today and after the next start, also offline.</summary>
public interface ILoginAccessController
{
    /// <summary>With null when the user has signed out.</summary>
    event Action<IUserInfo?> CurrentUserChanged;

    IUserInfo? CurrentUser { get; }

    bool LoggedIn { get; }

    /// <summary>Whether a user is about to sign in.</summary>
    bool LoggingIn { get; }

    /// <summary>Whether the token has run out. The user is still signed in: it is refreshed before the next request.</summary>
    bool TokenExpired { get; }

    /// <summary>
    /// Gets a new token. Fails with a <see cref="LoginAccessException"/>, and the user stays signed in. Only when that is refused may the caller
    /// sign him out.
    /// </summary>
    Task<IUserInfo> RefreshToken(CancellationToken token = default);

    /// <summary>Lets a user sign in.</summary>
    Task<IUserInfo> Login(CancellationToken token = default);

    /// <summary>Signs the user out and says who it was.</summary>
    Task<IUserInfo> Logout(CancellationToken token = default, bool forceLogout = false);

    /// <summary>Signs in again the user of the last time.</summary>
    void LoadLogin();
}
