namespace Pawnhollow.Backend;

/// <summary>Signs in the first of the school in memory who fits, without a page. The token is the id of the user.</summary>
public sealed class OAuthManagerStub(BackendStub backend, OAuthSettings settings) : IOAuthManager
{
    private const int Year = 365 * 24 * 60 * 60;

    public OAuthSettings Settings => settings;

    public string? Page => null;

    public Task<AuthorizationToken> Authenticate(CancellationToken token = default)
    {
        var isPupil = settings.AdditionalAuthorizationParameters.GetValueOrDefault("user_type") == "profile";
        return backend.Users.FirstOrDefault(user => user is UserStudentInfo == isPupil) is { } first
            ? Task.FromResult(Give(first.Id))
            : Task.FromException<AuthorizationToken>(new OAuthException("Without services nobody is there who could sign in."));
    }

    public Task<AuthorizationToken> RefreshToken(AuthorizationToken current, CancellationToken token = default) =>
        Task.FromResult(Give(current.RefreshToken));

    public Task RevokeToken(AuthorizationToken current, CancellationToken token = default) => Task.CompletedTask;

    public Task<AuthorizationToken> ExchangeToken(string idToken, string deviceSecret, CancellationToken token = default) =>
        Task.FromException<AuthorizationToken>(new OAuthException("Without services no other game is known."));

    private static AuthorizationToken Give(string id) => new() { AccessToken = id, RefreshToken = id, ExpiresIn = Year };
}
