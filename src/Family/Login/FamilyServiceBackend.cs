/*
 * Sends the requests about accounts: reading a user, checking a name, and creating or migrating an
 * anonymous account. Answers are parsed by ServiceAnswer, and those that lack the expected user or
 * flag throw an UnreadableAnswerException. Reading and migrating need an access token from the
 * caller, whereas creation obtains one through OAuthManager.
 */
using System.Security.Cryptography;

namespace Pawnhollow.Family;

/// <inheritdoc cref="IFamilyService"/>
public sealed class FamilyServiceBackend(BackendSettings backend, OAuthManager oAuth, FamilyRequests requests) : IFamilyService
{
    private const string Scope = "openid device_sso";
    private const string PrimaryUsage = "social";
    private const string PrimaryUsageType = "FAMILY";

    /// <summary>Characters of a random password. None of them has a meaning in the JSON of the request.</summary>
    private const string PasswordLetters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789!#+-_";

    /// <summary>
    /// With the 67 letters above, 12 characters give about 73 bits of randomness.
    /// </summary>
    private const int PasswordLength = 12;

    private string Users => backend.Addresses.Users;

    public async Task<ServiceUser> GetUserData(AuthorizationToken login, CancellationToken token = default)
    {
        // The id is read from the token itself, then used both for the route and to check the
        // answer.
        var id = JwtTokenDecoder.ExtractUserIdFromToken(login.AccessToken) ?? "";
        var answer = await requests.Ask(HttpMethod.Get, BackendRequests.Route(Users, id, "data"), login.AccessToken, token: token);
        return ServiceAnswer.Read<UserData>(answer).User is { } user && user.Uuid == id
            ? user
            : throw new UnreadableAnswerException("The service has returned the data of another account, or none.");
    }

    public async Task<bool> UsernameAvailable(string userName, CancellationToken token = default)
    {
        ArgumentException.ThrowIfNullOrWhiteSpace(userName);
        var answer = await requests.Ask(HttpMethod.Get, backend.Addresses.UsernameAvailable, "", token: token, headers: ("X-Tivoro-User-Identifier", userName));
        // Null means that the answer had no such field. It throws, so that a malformed answer is
        // not taken for "name in use".
        return ServiceAnswer.Read<UsernameAnswer>(answer).IsAvailable ?? throw new UnreadableAnswerException($"Failed to parse: {answer}");
    }

    /// <summary>
    /// Creates an anonymous account with a random password, which is stored nowhere. Later, only the token opens the account.
    /// </summary>
    public Task<AuthorizationToken> CreateStubUser(CancellationToken token = default) => oAuth.AuthenticateWithoutBrowser(async query =>
    {
        var password = RandomNumberGenerator.GetString(PasswordLetters, PasswordLength);
        // The password is inserted unescaped between single quotes, so a quote or backslash in
        // PasswordLetters would break this body.
        var body = $"{{'password':'{password}','primary_usage':'{PrimaryUsage}','primary_usage_type':'{PrimaryUsageType}'}}";
        // The query from OAuthManager is appended as it is, with no separator added here.
        var answer = await requests.Ask(HttpMethod.Post, $"{Users}/stub{query}", "", body, token, FamilyRequests.LoginTimeout);
        return ServiceAnswer.Read<AuthenticateData>(answer).AccessToken;
    }, Scope, token);

    /// <summary>
    /// The request carries the token of the anonymous account, not of the destination. The
    /// destination id is escaped here because it is added after Route has built the path.
    /// </summary>
    public Task MigrateStubUser(string sourceUserId, string sourceAccessToken, string destinationUserId, CancellationToken token = default) =>
        requests.Ask(HttpMethod.Post, BackendRequests.Route(Users, "stub", sourceUserId, "migrate") + $"?destUserId={Uri.EscapeDataString(destinationUserId)}",
            sourceAccessToken, "", token, FamilyRequests.LoginTimeout);

    [Stored("UsernameAnswer")]
    private sealed class UsernameAnswer
    {
        [Stored("isUsernameAvailable")] public bool? IsAvailable { get; set; }
    }
}
