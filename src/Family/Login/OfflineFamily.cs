using System.Buffers.Text;

namespace Pawnhollow.Family;

/// <summary>The only account when there are no servers. Its token never expires, and no other computer has it.</summary>
public sealed class OfflineFamily(BackendSettings backend) : IFamilyService, IOAuthManager
{
    private const string UserId = "UserStub";
    private const int Lifetime = int.MaxValue;

    public OAuthSettings Settings => backend.Addresses.Login;

    public string? Page => null;

    public Task<ServiceUser> GetUserData(AuthorizationToken login, CancellationToken token = default) =>
        Task.FromResult(new ServiceUser { Uuid = UserId, UserName = "family", CountryCode = "US", PrimaryUsage = "social" });

    public Task<bool> UsernameAvailable(string userName, CancellationToken token = default) => Task.FromResult(true);

    public Task<AuthorizationToken> CreateStubUser(CancellationToken token = default) => Task.FromResult(TokenOf(UserId));

    public Task MigrateStubUser(string sourceUserId, string sourceAccessToken, string destinationUserId, CancellationToken token = default) =>
        throw new NotSupportedException("Without servers there is no other account.");

    public Task<AuthorizationToken> Authenticate(CancellationToken token = default) => Task.FromResult(TokenOf(UserId));

    public Task<AuthorizationToken> RefreshToken(AuthorizationToken current, CancellationToken token = default) => Task.FromResult(TokenOf(UserId));

    public Task RevokeToken(AuthorizationToken current, CancellationToken token = default) => Task.CompletedTask;

    public Task<AuthorizationToken> ExchangeToken(string idToken, string deviceSecret, CancellationToken token = default) => Task.FromResult(TokenOf(UserId));

    /// <summary>Creates a token without a server.</summary>
    internal static AuthorizationToken TokenOf(string account) => new()
    {
        AccessToken = $"e30.{Base64Url.EncodeToString(System.Text.Encoding.UTF8.GetBytes($"{{\"sub\":\"{account}\"}}"))}.none",
        RefreshToken = account,
        ExpiresIn = Lifetime,
    };
}
