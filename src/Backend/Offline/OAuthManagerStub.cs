namespace Pawnhollow.Backend;

/// <summary>Signs in the first matching user of the in-memory school without a login page. The token is the user's id.</summary>
public sealed class OAuthManagerStub(BackendStub backend, OAuthSettings settings) : IOAuthManager
{
    private const int Year = 365 * 24 * 60 * 60;

    public OAuthSettings Settings => settings;

    public string? Page => null;

    /// <summary>Whether logins and refreshes never finish, to test how the user can leave the wait.</summary>
    public bool Error { get; set; }

    public async Task<AuthorizationToken> Authenticate(CancellationToken token = default)
    {
        if (Error) await Until(() => false, token);
        var isPupil = settings.AdditionalAuthorizationParameters.GetValueOrDefault("user_type") == "profile";
        return backend.Users.FirstOrDefault(user => user is UserStudentInfo == isPupil) is { } first
            ? CreateToken(first.Id)
            : throw new OAuthException("The in-memory school has no matching user.");
    }

    public async Task<AuthorizationToken> RefreshToken(AuthorizationToken current, CancellationToken token = default)
    {
        if (Error) await Until(() => false, token);
        // Keep the token of a real school: the next start may have its services again.
        return backend.Users.Any(user => user.Id == current.RefreshToken)
            ? CreateToken(current.RefreshToken)
            : throw new OAuthException("The login can't be refreshed without services.");
    }

    public Task RevokeToken(AuthorizationToken current, CancellationToken token = default) => Task.CompletedTask;

    public Task<AuthorizationToken> ExchangeToken(string idToken, string deviceSecret, CancellationToken token = default) =>
        Task.FromException<AuthorizationToken>(new OAuthException("Single sign-on is not available without services."));

    private static AuthorizationToken CreateToken(string id) => new() { AccessToken = id, RefreshToken = id, ExpiresIn = Year };
}
