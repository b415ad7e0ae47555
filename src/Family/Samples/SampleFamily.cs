namespace Pawnhollow.Family;

/// <summary>
/// Sample accounts to test the family screens without services. Signing in opens no page and returns the first account; signing up
/// creates a new one. Changes are lost when the game ends. <see cref="NetworkStub"/> simulates delays and errors.
/// </summary>
public sealed class SampleFamily(BackendSettings backend, NetworkStub network) : IFamilyService, IOAuthManager, ILoginPages
{
    private const string First = "sample-eva";
    private const string Second = "sample-jon";
    private const string StubPrefix = "stub_user_";

    private readonly List<ServiceUser> accounts = [Make(First, "Eva Lind", "eva.lind"), Make(Second, "Jon Berg", "jon.berg")];

    /// <summary>Account id of each profile, by profile id.</summary>
    public Dictionary<string, string> Owners { get; } = new() { ["sample-1"] = First, ["sample-2"] = First, ["sample-3"] = Second };

    public OAuthSettings Settings => backend.Addresses.Login;

    public string? Page => null;

    public string? AddressToType => null;

    public bool IsOpen => false;

    /// <summary>Returns a list with one account, as if another game on this computer had shared it.</summary>
    public static SharedLoginUsersList CreateSharedLogin(BackendSettings backend) => new()
    {
        Users =
        [
            new()
            {
                Uuid = Second,
                UserName = "jon.berg",
                Name = "Jon Berg",
                Environment = backend.Name,
                Oauth = new() { IdToken = Second, DeviceSecret = "sample" },
            },
        ],
    };

    public Task<AuthorizationToken> Open(AuthenticationChoice choice, CancellationToken token = default)
    {
        if (choice != AuthenticationChoice.Signup) return Authenticate(token);
        var name = $"family.{accounts.Count}";
        accounts.Add(Make($"sample-{name}", "A new family", name));
        return IssueToken(accounts[^1].Uuid);
    }

    public Task<AuthorizationToken> Authenticate(CancellationToken token = default) => IssueToken(First);

    public Task<AuthorizationToken> RefreshToken(AuthorizationToken current, CancellationToken token = default) => IssueToken(current.RefreshToken);

    public Task RevokeToken(AuthorizationToken current, CancellationToken token = default) => Task.CompletedTask;

    public async Task<AuthorizationToken> ExchangeToken(string idToken, string deviceSecret, CancellationToken token = default)
    {
        await network.Pass(token);
        return await IssueToken(idToken);
    }

    public async Task<AuthorizationToken> CreateStubUser(CancellationToken token = default)
    {
        await network.Pass(token);
        return await IssueToken($"{StubPrefix}{Guid.NewGuid():N}");
    }

    public Task MigrateStubUser(string sourceUserId, string sourceAccessToken, string destinationUserId, CancellationToken token = default) =>
        throw new NotSupportedException("The sample accounts can't be merged.");

    /// <summary>Returns the account's data. For an account of an earlier session only the id is known.</summary>
    public async Task<ServiceUser> GetUserData(AuthorizationToken login, CancellationToken token = default)
    {
        await network.Pass(token);
        return accounts.Find(account => account.Uuid == login.RefreshToken) ?? Make(login.RefreshToken, "", login.RefreshToken);
    }

    public Task<bool> UsernameAvailable(string userName, CancellationToken token = default) =>
        Task.FromResult(!accounts.Exists(account => account.UserName == userName));

    private static Task<AuthorizationToken> IssueToken(string account) => Task.FromResult(OfflineFamily.TokenOf(account));

    private static ServiceUser Make(string id, string name, string userName) => new()
    {
        Uuid = id,
        Name = name,
        UserName = userName,
        Email = userName.StartsWith(StubPrefix, StringComparison.Ordinal) ? "" : $"{userName}@home.test",
        CountryCode = "US",
        PrimaryUsage = "social",
    };
}
