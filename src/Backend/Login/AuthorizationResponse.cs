using System.Web;

namespace Pawnhollow.Backend;

/// <summary>
/// The redirect of the login page: an authorization code or an error. Not a record, because ToString would reveal the code.
/// </summary>
internal sealed class AuthorizationResponse
{
    public string Code { get; private init; } = "";

    public string Error { get; private init; } = "";

    /// <summary>
    /// Parses the redirect of the login page. Returns null unless <paramref name="state"/> matches: any program can call this address, but
    /// only the login page knows the state (CSRF protection).
    /// </summary>
    public static AuthorizationResponse? Read(Uri address, string state)
    {
        var query = HttpUtility.ParseQueryString(address.Query);
        var response = new AuthorizationResponse { Code = query["code"] ?? "", Error = query["error"] ?? "" };
        return query["state"] == state && response.Code.Length + response.Error.Length > 0 ? response : null;
    }
}
