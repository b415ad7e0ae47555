using System.Web;

namespace Pawnhollow.Backend;

/// <summary>What the browser brings back from the page on which people sign in. No record: its text form would show the code.</summary>
internal sealed class AuthorizationResponse
{
    public string Code { get; private init; } = "";

    public string Error { get; private init; } = "";

    /// <summary>
    /// Null when an address has nothing to do with this login, such as that of a page's icon. Any program can call one: only who brings back the
    /// state that the page was given may say how it ended, and as whom the child plays.
    /// </summary>
    public static AuthorizationResponse? Read(Uri address, string state)
    {
        var query = HttpUtility.ParseQueryString(address.Query);
        var response = new AuthorizationResponse { Code = query["code"] ?? "", Error = query["error"] ?? "" };
        return query["state"] == state && response.Code.Length + response.Error.Length > 0 ? response : null;
    }
}
