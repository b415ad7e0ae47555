namespace Pawnhollow.Family;

/// <summary>Sends requests to the family's services in the name of the signed-in account.</summary>
public sealed class AccountRequests(BackendSettings backend, FamilyLoginAccessController login, LoginToken loginToken,
    FamilyRequests requests)
{
    /// <summary>Sends a request about the account's profiles, or about data of one profile, and deserialises the answer.</summary>
    /// <example><code>var stamps = await account.AskChildren&lt;Stamps>(HttpMethod.Get, null, token, child.IdInAccount, "stamps");</code></example>
    public async Task<T> AskChildren<T>(HttpMethod method, string? body, CancellationToken token, params IEnumerable<string> parts) =>
        ServiceAnswer.Read<T>(await AskChildren(method, body, token, parts));

    /// <summary>Like the generic overload, but returns the answer as text.</summary>
    public Task<string> AskChildren(HttpMethod method, string? body, CancellationToken token, params IEnumerable<string> parts) =>
        // Passed as a delegate, because the address contains the account id, which is known only while an account is signed in.
        Ask(method, () => BackendRequests.Route(backend.Addresses.Children, [login.CurrentUserId, "family", .. parts]), body, token);

    /// <param name="body">JSON, or null to send nothing.</param>
    /// <param name="timeout">Time limit for the answer, in seconds; null for the default.</param>
    public Task<string> Ask(HttpMethod method, string address, CancellationToken token = default, string? body = null, double? timeout = null) =>
        Ask(method, () => address, body, token, timeout);

    private Task<string> Ask(HttpMethod method, Func<string> address, string? body, CancellationToken token, double? timeout = null) =>
        login.LoggedIn
            ? loginToken.Ask(() => requests.Ask(method, address(), loginToken.AuthToken, body, token, timeout), token)
            : Task.FromException<string>(new LoginAccessException("The request needs an account, but none is signed in."));
}
