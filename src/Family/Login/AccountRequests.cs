using System.Net.Http;

namespace Pawnhollow.Family;

/// <summary>Asks the services of the family in the name of the account that is signed in.</summary>
public sealed class AccountRequests(BackendSettings backend, FamilyLoginAccessController login, LoginToken key, FamilyRequests requests)
{
    /// <summary>Asks about the children of the account, or about what is kept of one of them, and reads the answer as a record.</summary>
    /// <example><code>var stamps = await account.AskChildren&lt;Stamps>(HttpMethod.Get, null, token, child.Id, "stamps");</code></example>
    public async Task<T> AskChildren<T>(HttpMethod method, string? body, CancellationToken token, params IEnumerable<string> parts) =>
        ServiceAnswer.Read<T>(await AskChildren(method, body, token, parts));

    /// <summary>The same, as the text that the server answers.</summary>
    public Task<string> AskChildren(HttpMethod method, string? body, CancellationToken token, params IEnumerable<string> parts) =>
        // The address holds the account, which is known only while a parent is signed in.
        Ask(method, () => BackendRequests.Route(backend.Addresses.Children, [login.CurrentUserId, "family", .. parts]), body, token);

    /// <param name="method">What is done there.</param>
    /// <param name="address">Where.</param>
    /// <param name="token">Gives up.</param>
    /// <param name="body">JSON, if anything is sent.</param>
    /// <param name="timeout">How long the answer may take, in seconds, if not as long as usual.</param>
    public Task<string> Ask(HttpMethod method, string address, CancellationToken token = default, string? body = null, double? timeout = null) =>
        Ask(method, () => address, body, token, timeout);

    private Task<string> Ask(HttpMethod method, Func<string> address, string? body, CancellationToken token, double? timeout = null) =>
        login.LoggedIn
            ? key.Ask(() => requests.Ask(method, address(), key.AuthToken, body, token, timeout), token)
            : Task.FromException<string>(new LoginAccessException("Nobody is signed in, in whose name the server could be asked."));
}
