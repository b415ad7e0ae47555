namespace Pawnhollow.Backend;

/// <summary>Signs in the first of the school in memory who fits, without a page. The token is the id of the user.</summary>
public sealed class OAuthManagerStub(BackendStub backend, OAuthSettings settings) : IOAuthManager
{
    private const int Year = 365 * 24 * 60 * 60;

    public OAuthSettings Settings => settings;

    public string? Page => null;

    /// <summary>Whether it never answers, to try what a user does who waits in vain.</summary>
    public bool Error { get; set; }

    public async Task<AuthorizationToken> Authenticate(CancellationToken token = default)
    {
        if (Error) await Until(() => false, token);
        var isPupil = settings.AdditionalAuthorizationParameters.GetValueOrDefault("user_type") == "profile";
        return backend.Users.FirstOrDefault(user => user is UserStudentInfo == isPupil) is { } first
            ? Give(first.Id)
            : throw new OAuthException("Without services nobody is there who could sign in.");
    }

    public async Task<AuthorizationToken> RefreshToken(AuthorizationToken current, CancellationToken token = default)
    {
        if (Error) await Until(() => false, token);
        return Give(current.RefreshToken);
    }

    public Task RevokeToken(AuthorizationToken current, CancellationToken token = default) => Task.CompletedTask;

    public Task<AuthorizationToken> ExchangeToken(string idToken, string deviceSecret, CancellationToken token = default) =>
        Task.FromException<AuthorizationToken>(new OAuthException("Without services no other game is known."));

    private static AuthorizationToken Give(string id) => new() { AccessToken = id, RefreshToken = id, ExpiresIn = Year };
}
